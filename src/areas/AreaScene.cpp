#include "areas/AreaScene.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "areas/AreaContent.h"
#include "areas/AreaDust.h"
#include "areas/AreaLenses.h"
#include "areas/GoesOnAside.h"
#include "areas/MiniBuildManager.h"
#include "assets/ResourcePool.h"
#include "config/GameSettings.h"
#include "core/utils/Objects.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sheets.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "level/windows/LevelKind.h"

namespace areas {
namespace {

using engine::Node;
using engine::Vec3;

constexpr int kAboveSky = -500;  // on the layer of the sky, and below whatever else lies there
constexpr float kOldLookGoes = 0.06f, kOldSkyGoes = 0.9f, kEffectTime = 3;
constexpr float kDustLies = 0.2f;  // by then nobody sees it
constexpr float kComesNear = 0.35f, kLightGrows = 1.2f;
constexpr float kWidthAtHome = 0.84f;  // of a screen wider than the page, which is seen nearly whole then
constexpr float kLeastZoom = 1.2f, kMostZoom = 1.45f;   // what is built is drawn for little more
constexpr float kRoomWidth = 7.2f, kRoomHeight = 8.5f;  // that a thing may fill

const std::string& At(const std::vector<std::string>& list, size_t index) {
  static const std::string none;
  return index < list.size() ? list[index] : none;
}

// A sky does, and so does a way that leaves the screen: its node is the picture itself, whose edges nobody should see.
// Where several drift below it, its own is empty.
bool Fades(const Node& old) { return old.Get<engine::Tintable>(); }

// What stands somewhere goes under the dust.
engine::Tween SendAway(Node* old, float speed) {
  if (Fades(*old)) {
    for (auto* picture : old->AllInChildren<engine::SpriteRenderer>())
      engine::TweenFade(&picture->GetNode(), 0, kOldSkyGoes / speed);
    return engine::TweenFade(old, 0, kOldSkyGoes / speed);
  }
  return engine::TweenScale(old, 0, kOldLookGoes / speed).SetDelay(kDustLies / speed);
}

}  // namespace

// The camera sees more or less of the world as a level's board needs it; the page fills the screen all the
// same.
class FitsScreen : public engine::Component {
 public:
  float bar = 0, buttons = 0, seen = 0;  // as told to StandAbove
  void OnLate() override { AreaScene::Instance().Fit(); }
};

void AreaScene::StandAbove(float bar, float buttons, float seen) {
  if (!m_page) return;
  auto* room = m_page->Get<FitsScreen>();
  room->bar = bar;
  room->buttons = buttons;
  room->seen = seen;
}

void AreaScene::Start(Node& sceneRoot, engine::Camera& camera) {
  m_camera = &camera;
  camera.cullingMask &= ~(1u << kLayerOfLensAlone);
  m_page = Node::Create("Areas", &sceneRoot);
  auto* order = m_page->Add<engine::SortingGroup>();
  order->sortingLayer = "Bottom";
  order->sortingOrder = kAboveSky;
  m_page->Add<FitsScreen>();
  m_root = Node::Create("Area", m_page.Get());
  m_behindBoard = Node::Create("BehindBoard", m_page.Get())->Add<AreaBehindBoard>();
}

void AreaScene::Fit() {
  if (!m_camera || !m_page) return;
  const config::GameSettings& settings = config::GameSettings::Get();
  const engine::Rect view = m_camera->View();
  const float width = settings.BaseWidth / 100, height = settings.BaseHeight / 100;
  const FitsScreen& room = *m_page->Get<FitsScreen>();
  // At home the bar covers its foot: so long screens cut off less of its sides.
  const auto covers = [&](float part, float below) {
    return std::max(view.width / width * part, view.height * (1 - below) / height);
  };
  const float scale =
      std::lerp(covers(1, 0), covers(kWidthAtHome, room.bar), room.seen) * (1 + (m_zoom - 1) * m_nearness);
  if (m_page->LocalScale().x != scale) m_page->SetLocalScale(scale);
  const auto aside = [&](float at, float page, float seen) {  // as far as the page covers what is seen
    const float spare = std::max(0.0f, (page * scale - seen) / 2);
    return std::clamp(-at * scale * m_nearness, -spare, spare);
  };
  const engine::Vec2 middle = view.Center();
  // As far as its lowest thing needs; the page still ends below the bar's upper edge.
  const float foot = Ground() ? Ground()->Foot * scale + view.height / 2 : view.height;
  const float spare = (height * scale - view.height) / 2, needed = std::max(0.0f, -spare);
  const float rise = std::max(
      needed, room.seen * std::min(room.buttons * view.height - foot, spare + room.bar * view.height));
  const Vec3 place{middle.x + m_moved * view.width + aside(m_lookedAt.x, width, view.width),
                   middle.y + aside(m_lookedAt.y, height, view.height) + rise, m_page->Position().z};
  if (m_page->Position() != place) m_page->SetPosition(place);
}

engine::Tween AreaScene::ComeNear(const MiniBuildData& task) {
  const auto dust = assets::AssetManager::LoadSprite("area_dust_a_1");
  if (dust && engine::DoSheetsComeLater()) dust->Picture()->GpuHandle();  // its sheet comes meanwhile
  engine::Rect thing;
  for (const std::string& name : task.BuildUIName) {
    SpineAnimationManager* part = Find(name);
    if (!part) continue;
    thing = engine::Around(thing, part->Extent());
    part->GetNode().SetActive(false);  // until it grows
  }
  m_lookedAt = thing.Center();
  m_zoom = std::clamp(
      std::min(kRoomWidth / std::max(thing.width, 1.0f), kRoomHeight / std::max(thing.height, 1.0f)),
      kLeastZoom, kMostZoom);
  return MoveTo(1, kComesNear).SetEase(engine::Ease::OutCubic);
}

engine::Tween AreaScene::StepBack(float seconds) {
  return MoveTo(0, seconds).SetEase(engine::Ease::InOutQuad);
}

engine::Tween AreaScene::MoveTo(float nearness, float seconds) {
  engine::KillTweens(m_page.Get());
  return engine::TweenFloat(m_nearness, nearness, seconds, [this](float value) { m_nearness = value; })
      .SetTarget(m_page.Get());
}

Vec3 AreaScene::ToWorld(Vec3 onPage) const { return m_root ? m_root->ToWorld(onPage) : onPage; }

// ---------------------------------------------------------------- what there is to see

void AreaScene::Clear() {
  if (m_behindBoard) m_behindBoard->Hide();
  for (auto& [name, part] : m_parts) part.entity.Release();
  m_parts.clear();
  m_areasId = 0;
  engine::KillTweens(m_page.Get());
  m_nearness = 0;
}

SpineAnimationManager* AreaScene::Find(const std::string& templateName) {
  auto [at, isNew] = m_parts.try_emplace(templateName);
  if (isNew) {
    at->second.entity = assets::AssetManager::Instantiate(templateName, m_root.Get());
    if (Node* node = at->second.entity.entity.Get()) {
      at->second.anim = node->Get<SpineAnimationManager>();
      GoesOnAside::AddTo(*node, *m_root);
    }
  }
  return at->second.anim.Get();
}

SpineAnimationManager_App1* AreaScene::Ground() const {
  const auto at = m_parts.find(m_groundName);
  return at == m_parts.end() ? nullptr : dynamic_cast<SpineAnimationManager_App1*>(at->second.anim.Get());
}

std::string AreaScene::Leaves() const { return Ground() ? Ground()->Leaves : ""; }

bool AreaScene::ShowGround(int areasId) {
  Clear();
  const MiniBuildAreasData* area = MiniBuildManager::Instance().GetAreasConfigData(areasId);
  if (!area || !m_root) return false;
  m_groundName = area->SpineBgName;
  const SpineAnimationManager* ground = Find(m_groundName);
  if (!ground) return false;
  m_areasId = areasId;
  engine::KeepPictureUntilSheetsAreHere();
  for (size_t track = 0; ground->SpineAnim && track < area->SpineAnim.size(); ++track) {
    ground->SpineAnim->SetAnimation(int(track), area->SpineAnim[track], true);
  }
  if (Ground()) Ground()->ShowLight(0);
  return true;
}

void AreaScene::ShowCurrentArea() {
  const MiniBuildManager& build = MiniBuildManager::Instance();
  const MiniBuildAreasData* area = build.GetCurAreasCfg();
  if (area && !AreaContent::IsCurrentHere()) return ShowUnbuilt(MiniBuildManager::kFirstArea);
  if (!area || !ShowGround(area->AreasId)) return;
  for (const MiniBuildTaskConfigData& task : build.GetBuildListByAreasId(area->AreasId)) {
    if (task.IsFinished()) ShowBuilt(*task.Cfg);
  }
  if (Ground()) Ground()->ShowLight(0);
}

void AreaScene::ShowUnbuilt(int areasId) { ShowGround(areasId); }

void AreaScene::ShowBuilt(const MiniBuildData& task) {
  if (Node* old = Ground() ? Ground()->OldLook(task.BuildId) : nullptr) old->SetActive(false);
  ShowParts(task);
}

void AreaScene::ShowParts(const MiniBuildData& task) {
  for (size_t i = 0; i < task.BuildUIName.size(); ++i) {
    const SpineAnimationManager* part = Find(task.BuildUIName[i]);
    const std::string& idle = At(task.BuildAniIdleName, i);
    if (part && part->SpineAnim && !idle.empty()) part->SpineAnim->SetAnimation(0, idle, true);
  }
}

// The lens lies over the page, wherever that has been moved, and sees nothing that lies on it. There is one: whoever
// comes second waits.
engine::Task<std::shared_ptr<engine::Sprite>> AreaScene::Photograph() {
  constexpr int kWidth = 864, kHeight = 477;
  constexpr float kLongest = 1;  // a frame that shows nothing new isn't drawn
  while (m_lens) co_await engine::NextFrame();
  const bool isForLevel = m_root && m_root->Layer() != 0;  // which takes its own picture of it just now
  const auto* behindBoard = m_behindBoard ? m_behindBoard->GetNode().Get<engine::SpriteRenderer>() : nullptr;
  const bool isBehindBoard = behindBoard && behindBoard->IsEnabled();  // that picture stands in for it
  if (!HasScene() || isForLevel || isBehindBoard) co_return nullptr;
  const SpineAnimationManager_App1* page = Ground();
  const float top = page ? page->PictureTop : 5.75f, halfHeight = (page ? page->PictureHeight : 7.95f) / 2;
  const auto film = engine::RenderTexture::Create(kWidth, kHeight);
  m_root->SetActive(true);
  m_lens = Node::Create("Lens", m_root.Get());
  m_lens->SetLocalPosition({0, top - halfHeight, -10});
  auto* lens = m_lens->Add<engine::Camera>();
  lens->order = m_camera->order - 1;
  lens->cullingMask = 1u << kLayerOfPhoto;
  lens->target = film;
  lens->orthographicSize = ToWorld({0, halfHeight, 0}).y - ToWorld({}).y;
  core::Utility::SetLayers(*m_root, kLayerOfPhoto);
  const auto isDrawn = [film] { return !film->IsLost(); };
  const bool isTaken = co_await engine::Until(isDrawn, kLongest);
  if (Node* used = std::exchange(m_lens, nullptr).Get()) used->Destroy();
  if (m_root && m_root->Layer() == kLayerOfPhoto) core::Utility::SetLayers(*m_root, 0);
  if (m_root && !m_isInSight) m_root->SetActive(false);
  if (!isTaken) co_return nullptr;
  co_return engine::Sprite::Create(film);  // as it is: reading it would wait for the graphics chip
}

// ---------------------------------------------------------------- building

engine::Task<> AreaScene::PlaySpineBuildAnim(MiniBuildData task, float speed) {
  m_leaving = Ground() ? Ground()->OldLook(task.BuildId) : nullptr;
  if (Node* old = m_leaving.Get()) {
    SendAway(old, speed).OnComplete([old] { old->SetActive(false); });
    Ground()->ShowLight(kLightGrows / speed, old);
  }
  float longest = 0;
  for (size_t i = 0; i < task.BuildUIName.size(); ++i) {
    SpineAnimationManager* part = Find(task.BuildUIName[i]);
    if (!part) continue;
    part->GetNode().SetActive(true);
    if (part->OtherEffect) part->OtherEffect->Play(At(task.BuildOtherEffectName, i));
    if (!part->SpineAnim) continue;
    engine::Skeleton& figure = *part->SpineAnim;
    const engine::Track growth = figure.SetAnimation(0, At(task.BuildAniName, i), false);
    growth->timeScale = speed;
    longest = std::max(longest, growth->Duration());
    if (const std::string& idle = At(task.BuildAniIdleName, i); !idle.empty())
      figure.AddAnimation(0, idle, true);
  }
  if (longest > 0) co_await engine::Seconds(longest / speed);
}

void AreaScene::PlaySendBackAnima() {
  const SpineAnimationManager_App1* ground = Ground();
  if (!ground) return;
  const SpineInSceneSendBack& glad = ground->SendBackInfos;
  for (const engine::Ref<engine::Skeleton>& figure : glad.SpineAnim) {
    if (!figure || !figure->GetNode().IsActiveInHierarchy()) continue;
    figure->SetAnimation(0, glad.SendBackAnimName, false);
    figure->AddAnimation(0, glad.AfterAnimName_Loop, true);
  }
}

Node* AreaScene::ShowEffect(std::string_view name, Vec3 onPage, float scale, int order) {
  Node* effect = assets::ResourcePool::Instance().Pop(name, m_root.Get());
  if (!effect) return nullptr;
  effect->SetLocalPosition(onPage);
  effect->SetLocalScale(scale);
  effect->GetOrAdd<engine::SortingGroup>()->sortingOrder = order;
  effect->SetActive(true);
  assets::ResourcePool::Instance().Push(name, effect, kEffectTime);
  return effect;
}

void AreaScene::ShowDust(std::string_view name, std::vector<engine::Rect> parts, float speed) {
  Node* dust = ShowEffect(name, {}, 1, kInFront - 1);
  auto* clouds = dust ? dust->Get<AreaDust>() : nullptr;
  if (!clouds) return;
  if (m_leaving && !Fades(*m_leaving)) {
    for (const engine::Rect& old : SeenParts(*m_leaving, m_root.Get())) parts.push_back(old);
  }
  clouds->Cover(parts, speed);
}

// ---------------------------------------------------------------- seen or not

void AreaScene::SetSpineRootActive(bool active) {
  m_isInSight = active;
  if (m_root) m_root->SetActive(active || m_lens);
}

std::string AreaScene::LeafOfLevel() const { return Ground() ? Ground()->Stage.Leaf : AreaStage().Leaf; }

void AreaScene::FinishForLens() {
  for (const MiniBuildData* task : config::GameTable::MiniBuildTableAsset.GetBuildMapByAreasId(m_areasId)) {
    const auto isBuilt = [this](const std::string& part) { return m_parts.contains(part); };
    if (std::ranges::any_of(task->BuildUIName, isBuilt)) continue;
    if (Node* old = Ground() ? Ground()->OldLook(task->BuildId) : nullptr) core::Utility::SetLayers(*old, 0);
    ShowParts(*task);
    for (const std::string& part : task->BuildUIName) {
      if (Node* node = m_parts[part].entity.entity.Get()) core::Utility::SetLayers(*node, kLayerOfLensAlone);
      m_forLens.push_back(part);
    }
  }
}

void AreaScene::TakeBackFinished() {
  for (const std::string& part : std::exchange(m_forLens, {})) {
    m_parts[part].entity.Release();
    m_parts.erase(part);
  }
}

void AreaScene::OnChangeBuildsActive(bool isAtHome) {
  if (!isAtHome) {  // whichever page of home the player has left
    StandAbove(0, 0, 0);
    MoveScene(0);
  }
  if (!HasScene()) ShowCurrentArea();  // a new player's first level begins before he has seen home
  SetSpineRootActive(true);
  if (m_behindBoard && !isAtHome) m_behindBoard->Take(m_root, level::KindOfLevel()).Start();
}

}  // namespace areas
