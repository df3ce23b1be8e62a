#include "activities/merge/UIItemMergeBoard.h"

#include <cmath>

#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace activities {

using engine::Ease;
using engine::Node;
using engine::Vec2;
using engine::Vec3;
using ui::GUIManager;

namespace {

constexpr float kEdge = 14;           // around all cells
constexpr float kHeldSize = 1.16f;    // of a thing on the finger
constexpr float kAboveFinger = 0.3f;  // of a cell: else the finger would cover it
constexpr float kCloseUp = 16;        // how quickly it comes to the finger
constexpr float kIdle = 7;            // seconds until the board shows what could be merged
constexpr engine::Color kShade = engine::Color::Hex(0xE4DAFF);  // over what is still shut in
constexpr float kLiftTime = 0.55f;    // seconds, of a cloud
constexpr float kCloudsDrift = 3;     // seconds after a touch: while anything moves, each frame is drawn anew
constexpr int kCloudText = 23117, kMaskText = 22147, kThickMaskText = 22148, kDoorText = 22709,
              kNextText = 961364;

// What the player would like best of all that lies under clouds.
int WorthUnderClouds(const MergeItem& item) {
  constexpr int kLevels = 100;
  switch (item.Kind()) {
    case MergeBlockType::RewardBox:
      return 3 * kLevels + item.Level;
    case MergeBlockType::ItemBox:
    case MergeBlockType::UpgradeItem:
      return 2 * kLevels + item.Level;
    case MergeBlockType::BoostItem:
    case MergeBlockType::CoinItem:
      return kLevels + item.Level;
    default:
      return 0;
  }
}

}  // namespace

// ---------------------------------------------------------------- a thing

void UIItemMergeBlock::Setup(const MergeGame& game, const MergeCell& cell) {
  m_item = cell.item;
  Icon->sprite =
      assets::AssetManager::LoadSprite(game.GetItemIcon(cell.IsBubble() ? cell.InBubble() : cell.item));
  BubbleShell.SetActive(cell.IsBubble());
  SetMask(game, cell.mask);
  m_isTakeable = true;
  SetTakeable(false);
}

void UIItemMergeBlock::SetMask(const MergeGame& game, int layers) {
  constexpr float kFree = 132, kLocked = 112, kShutIn = 86;  // how wide a thing is drawn
  m_mask = layers;
  const float side = layers > 1 ? kShutIn : layers > 0 ? kLocked : kFree;
  Icon->Rectangle().SetSize({side, side});
  Icon->color = layers > 1 ? kShade : engine::Color();
  MaskImg.SetActive(layers > 0);
  if (layers > 0) MaskImg->sprite = assets::AssetManager::LoadSprite(game.GetMaskIcon(layers));
}

void UIItemMergeBlock::SetTakeable(bool isTakeable) {
  if (std::exchange(m_isTakeable, isTakeable) == isTakeable) return;
  Star.SetActive(isTakeable);
  Node& picture = Icon->GetNode();
  engine::KillTweens(&picture);
  picture.SetLocalScale(1);
  if (isTakeable)
    engine::TweenScale(&picture, 1.08f, 0.5f).SetEase(Ease::InOutSine).SetLoops(-1, engine::LoopType::Yoyo);
}

void UIItemMergeBlock::Recycle(float delay) {
  SetTakeable(false);
  engine::KillTweens(&GetNode());
  UIItemBase::Recycle(delay);
}

void UIItemMergeCloud::Recycle(float delay) {
  CloudImg.SetActive(false);
  Clear();
  UIItemBase::Recycle(delay);
}

void UIItemMergeCloud::Clear() {
  Prize.SetActive(false);
  LockBadge.SetActive(false);
}

bool UIItemMergeCloud::IsClear() const { return !Prize->IsActive() && !LockBadge->IsActive(); }

void UIItemMergeCloud::ShowPrize(const std::string& sprite) {
  Prize.SetActive(true);
  PrizeImg->sprite = assets::AssetManager::LoadSprite(sprite);
}

void UIItemMergeCloud::ShowBadge(const std::string& sprite) {
  LockBadge.SetActive(true);
  WantedImg->sprite = assets::AssetManager::LoadSprite(sprite);
}

void UIItemMergeCloud::Tint(engine::Color tint) {
  for (engine::Image* drift : {&*PrizeDrift, &*WantedDrift}) drift->color = tint;
}

// To the nearer side, as a curtain.
void UIItemMergeCloud::Lift(float delay) {
  CloudImg.SetActive(true);
  Clear();
  const Vec3 at = GetNode().LocalPosition(), aside{at.x < 0 ? -110.0f : 110.0f, 24, 0};
  engine::TweenMove(&GetNode(), at + aside, kLiftTime).SetDelay(delay).SetEase(Ease::InOutSine);
  engine::TweenScale(&GetNode(), 1.5f, kLiftTime).SetDelay(delay).SetEase(Ease::OutQuad);
  engine::TweenFade(&GetNode(), 0, kLiftTime).SetDelay(delay).OnComplete([cloud = engine::Ref(this)] {
    if (!cloud) return;
    engine::TweenFade(&cloud->GetNode(), 1, 0);
    cloud->Recycle();
  });
}

// ---------------------------------------------------------------- the board

void UIItemMergeBoard::Build(MergeGame& game) {
  Clear();
  m_game = &game;
  Lay();
}

void UIItemMergeBoard::Lay() {
  const std::vector<MergeCell> cells = m_game->Cells();
  if (cells.empty()) return;
  m_shape = m_game->Geometry();
  engine::RectTransform::Ensure(GetNode()).SetSize(
      {float(m_shape.columns) * kPitch + kEdge, float(m_shape.rows) * kPitch + kEdge});
  m_firstRow = cells.front().index / m_shape.columns;
  Scroll->GetNode().SetLocalPosition({});
  Scroll->GetNode().SetLocalScale(1);
  for (int row = 0; row < m_shape.rows; ++row) AddRow(m_firstRow + row);
  Sync();
}

void UIItemMergeBoard::Stop() {
  m_playing.Cancel();
  m_isPlaying = m_isLeaving = m_isBehind = false;
  m_waiting.clear();
  LetGo();
  StopHint();
}

void UIItemMergeBoard::Clear() {
  Stop();
  DropAll();
}

void UIItemMergeBoard::DropAll() {
  for (const auto& [_, tiled] : m_tileds)
    if (tiled) tiled->Recycle();
  for (const auto& [_, block] : m_blocks)
    if (block) block->Recycle();
  for (const auto& [_, cloud] : m_clouds)
    if (cloud) cloud->Recycle();
  m_tileds.clear(), m_blocks.clear(), m_clouds.clear(), m_clouded.clear();
  ShowClouds();
}

void UIItemMergeBoard::Recycle(float delay) {
  Clear();
  UIItemBase::Recycle(delay);
}

void UIItemMergeBoard::AddRow(int row) {
  for (int column = 0; column < m_shape.columns; ++column) {
    const int index = row * m_shape.columns + column;
    auto* tiled = GUIManager::Instance().AddUIItem<UIItemMergeTiled>(&TiledLayer->GetNode());
    if (!tiled) return;
    m_tileds[index] = tiled;
    tiled->GetNode().SetName("Cell" + std::to_string(index));
    tiled->GetNode().SetLocalPosition(PositionOf(index));
    tiled->Ground->sprite = assets::AssetManager::LoadSprite(m_game->GetTiledIcon((row + column) % 2 == 1));
  }
}

UIItemMergeBlock* UIItemMergeBoard::AddBlock(const MergeCell& cell) {
  DropBlock(cell.index, false);
  auto* block = GUIManager::Instance().AddUIItem<UIItemMergeBlock>(&BlockLayer->GetNode());
  if (!block) return nullptr;
  m_blocks[cell.index] = block;
  block->GetNode().SetLocalPosition(PositionOf(cell.index));
  block->GetNode().SetLocalScale(1);
  block->Setup(*m_game, cell);
  return block;
}

void UIItemMergeBoard::DropBlock(int cell, bool isShrinking) {
  const auto at = m_blocks.find(cell);
  if (at == m_blocks.end()) return;
  const engine::Ref<UIItemMergeBlock> block = at->second;
  m_blocks.erase(at);
  if (!block) return;
  if (!isShrinking) return block->Recycle();
  engine::KillTweens(&block->GetNode());
  engine::TweenScale(&block->GetNode(), 0, 0.14f).SetEase(Ease::InBack).OnComplete([block] {
    if (block) block->Recycle();
  });
}

UIItemMergeBlock* UIItemMergeBoard::BlockAt(int cell) const {
  const auto at = m_blocks.find(cell);
  return at == m_blocks.end() ? nullptr : at->second.Get();
}
engine::RectTransform* UIItemMergeBoard::PlaceOf(int cell) const {
  const auto at = m_tileds.find(cell);
  return at == m_tileds.end() || !at->second ? nullptr : engine::RectTransform::Of(at->second->GetNode());
}
Vec3 UIItemMergeBoard::WorldOf(int cell) const { return BlockLayer->GetNode().ToWorld(PositionOf(cell)); }

Node* UIItemMergeBoard::Badge() const {
  for (const auto& [_, cloud] : m_clouds)
    if (cloud && cloud->LockBadge && cloud->LockBadge->IsActive()) return cloud->LockBadge.Get();
  for (const auto& [_, block] : m_blocks)
    if (const MergeItem* item = block ? m_game->ItemOf(block->Item()) : nullptr;
        item && item->Kind() == MergeBlockType::Door)
      return &block->GetNode();
  return nullptr;
}

Vec3 UIItemMergeBoard::PositionOf(int cell) const {
  const float column = float(cell % m_shape.columns) - float(m_shape.columns - 1) / 2;
  const float row = float(cell / m_shape.columns - m_firstRow) - float(m_shape.rows - 1) / 2;
  return {column * kPitch, (m_shape.isTopFirst ? -row : row) * kPitch, 0};
}

int UIItemMergeBoard::CellUnder(Vec3 world) const {
  const Vec3 at = BlockLayer->GetNode().ToLocal(world);
  for (const auto& [index, tiled] : m_tileds) {
    const Vec3 place = PositionOf(index);
    if (std::abs(at.x - place.x) <= kPitch / 2 && std::abs(at.y - place.y) <= kPitch / 2) return index;
  }
  return -1;
}

void UIItemMergeBoard::RefreshStars() {
  if (m_isLeaving) return;
  for (const MergeCell& cell : m_game->Cells())
    if (UIItemMergeBlock* block = BlockAt(cell.index); block && cell.index != m_held)
      block->SetTakeable(m_game->IsTakeable(cell));
}

// What hangs on the finger stays there.
void UIItemMergeBoard::SyncOnceFree() { m_held < 0 ? Sync() : void(m_isBehind = true); }

// After all that was shown; also where a step could not be: the board had moved on.
void UIItemMergeBoard::Sync() {
  m_isBehind = false;
  const std::vector<MergeCell> cells = m_game->Cells();
  std::map<int, engine::Ref<UIItemMergeBlock>> old = m_blocks;
  for (const MergeCell& cell : cells) {
    UIItemMergeBlock* block = BlockAt(cell.index);
    if (block && block->Item() == cell.item) {
      old.erase(cell.index);
    } else if (cell.item > 0) {
      old.erase(cell.index);
      AddBlock(cell);
    }
  }
  for (const auto& [index, block] : old) {
    if (index == m_held) LetGo();
    DropBlock(index, false);
  }
  for (const MergeStep& step : m_waiting)  // these are still to come flying
    if (step.kind == MergeStep::Placed || step.kind == MergeStep::Bubbled) DropBlock(step.cell, false);

  const MergeMap* map = m_game->Map();
  const auto* locks = map ? map->GetLockPos(m_game->CurRegion()) : nullptr;
  const int lock = locks && !locks->empty() ? locks->front() : -1;
  for (const auto& [_, cloud] : m_clouds)
    if (cloud) cloud->Clear();
  m_clouded.clear();
  for (const MergeCell& cell : cells) {
    if (!m_game->IsClouded(cell)) continue;
    m_clouded[cell.index] = cell.region;
    const MergeItem* wanted =
        cell.index == lock ? m_game->MainItemOf(m_game->StepOpening(cell.region)) : nullptr;
    if (UIItemMergeCloud* cloud = wanted ? CloudAt(cell.index) : nullptr)
      cloud->ShowBadge(m_game->GetItemIcon(wanted->ID));
  }
  for (const auto& [index, block] : m_blocks)
    if (block) block->GetNode().SetActive(!m_clouded.contains(index));
  ShowPrizes(cells);
  ShowClouds();
  std::erase_if(m_clouds, [](const auto& cloud) {
    if (cloud.second && !cloud.second->IsClear()) return false;
    if (cloud.second) cloud.second->Recycle();
    return true;
  });
  RefreshStars();
}

void UIItemMergeBoard::ShowClouds() {
  if (!Clouds) return;
  MergeClouds::Regions regions;
  const auto lineOf = [this](int cell) { return cell / m_shape.columns * (m_shape.isTopFirst ? 1 : -1); };
  for (const auto& [cell, region] : m_clouded) regions[{lineOf(cell), cell % m_shape.columns}] = region;
  const Vec3 first = PositionOf(0);
  Clouds->Show(std::move(regions), {first.x, first.y});
  for (const auto& [cell, cloud] : m_clouds)
    if (cloud) cloud->Tint(Clouds->TintOf({lineOf(cell), cell % m_shape.columns}));
}

UIItemMergeCloud* UIItemMergeBoard::CloudAt(int cell) {
  auto& cloud = m_clouds[cell];
  if (!cloud) cloud = GUIManager::Instance().AddUIItem<UIItemMergeCloud>(&CloudLayer->GetNode());
  if (!cloud) return nullptr;
  cloud->GetNode().SetLocalPosition(PositionOf(cell));
  cloud->GetNode().SetLocalScale(1);
  return cloud.Get();
}

// One of each region, where it lies.
void UIItemMergeBoard::ShowPrizes(const std::vector<MergeCell>& cells) {
  const auto worth = [&](const MergeCell* cell) {
    const MergeItem* item = cell ? m_game->ItemOf(cell->item) : nullptr;
    return item ? WorthUnderClouds(*item) : 0;
  };
  std::map<int, const MergeCell*> best;  // by region
  for (const MergeCell& cell : cells) {
    const auto cloud = m_clouds.find(cell.index);
    const bool isTaken = cloud != m_clouds.end() && cloud->second && !cloud->second->IsClear();
    if (!m_clouded.contains(cell.index) || isTaken) continue;
    if (const MergeCell*& prize = best[cell.region]; worth(&cell) > worth(prize)) prize = &cell;
  }
  for (const auto& [_, prize] : best)
    if (UIItemMergeCloud* cloud = prize ? CloudAt(prize->index) : nullptr)
      cloud->ShowPrize(m_game->GetItemIcon(prize->item));
}

void UIItemMergeBoard::DriftClouds() {
  constexpr float kFreshensUp = 0.8f;  // seconds, and dies down
  const float passed = engine::Time::Delta();
  m_untouched = m_event ? 0 : m_untouched + passed;
  const float change = (m_untouched < kCloudsDrift ? passed : -passed) / kFreshensUp;
  const float wind = std::clamp(m_wind + change, 0.0f, 1.0f);
  if (std::exchange(m_wind, wind) == 0 && wind == 0) return;
  m_driftTime += passed * wind;
  Clouds->Drift(m_driftTime, wind * wind * (3 - 2 * wind));
}

// ---------------------------------------------------------------- the finger

Vec3 UIItemMergeBoard::PointerPlace() const {
  const engine::Canvas* canvas = GetNode().GetInParent<engine::Canvas>();
  const Vec2 world = canvas ? canvas->Root().ScreenToWorld(m_event->position) : Vec2();
  return {world.x, world.y, 0};
}

void UIItemMergeBoard::OnPointerDown(engine::PointerEvent& event) {
  if (!m_game || m_event || m_isLeaving) return;
  m_event = &event;
  StopHint();
  const int index = CellUnder(PointerPlace());
  const auto cell = m_game->CellAt(index);
  UIItemMergeBlock* block = BlockAt(index);
  m_touched = index;
  if (!cell || !block || cell->IsBubble() || m_clouded.contains(index)) return;
  if (m_game->IsTakeable(*cell)) {
    if (!IsAllowed || IsAllowed(index, -1)) Play(m_game->Tap(index));
    m_touched = -1;
    return;
  }
  if (!m_game->IsDraggable(*cell)) return;
  m_held = index;
  m_touched = -1;
  Node& node = block->GetNode();
  engine::KillTweens(&node);
  node.SetParent(&TopLayer->GetNode(), true);
  node.SetAsLastSibling();
  engine::TweenScale(&node, kHeldSize, 0.1f).SetEase(Ease::OutQuad);
  LightTwins(index);
  m_offset = node.Position() - PointerPlace();
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::Click);
}

void UIItemMergeBoard::OnFrame() {
  if (!m_game) return;
  DriftClouds();
  UIItemMergeBlock* block = m_held >= 0 ? BlockAt(m_held) : nullptr;
  if (!block || !m_event) {
    m_idle = CanHint && !m_isPlaying ? m_idle + engine::Time::Delta() : 0;
    if (m_idle >= kIdle) TryHint();
    return;
  }
  const Vec3 end{0, kAboveFinger * CellSize(), 0};
  m_offset = end + (m_offset - end) * std::exp(-kCloseUp * engine::Time::Delta());
  block->GetNode().SetPosition(PointerPlace() + m_offset);
  const int over = PlaceUnder(block->GetNode().Position(), m_held);
  const auto to = m_game->CellAt(over);
  const bool isPlace = to && over != m_held && !m_game->IsClouded(*to);
  Marker.SetActive(isPlace);
  if (isPlace) Marker->SetPosition(WorldOf(over));
  const int twin = std::ranges::count(m_twins, over) ? over : -1;
  if (const int last = std::exchange(m_over, twin); last != twin) {
    SwellTwin(last, false);
    SwellTwin(twin, true);
  }
}

// Beside a twin it is pushed onto that one rather than let it change places with a stranger.
int UIItemMergeBoard::PlaceUnder(Vec3 world, int from) const {
  constexpr float kNear = 0.75f;
  const int under = CellUnder(world);
  if (under < 0 || std::ranges::count(m_twins, under) || !BlockAt(under) || under == from) return under;
  const Vec3 at = BlockLayer->GetNode().ToLocal(world);
  for (const int twin : m_twins)
    if ((PositionOf(twin) - at).Length() < kNear * kPitch) return twin;
  return under;
}

void UIItemMergeBoard::LightTwins(int held) {
  SwellTwin(std::exchange(m_over, -1), false);
  for (const int twin : std::exchange(m_twins, {})) {
    UIItemMergeBlock* block = BlockAt(twin);
    if (!block) continue;
    engine::KillTweens(&block->Icon->GetNode());
    block->Icon->GetNode().SetLocalScale(1);
  }
  const auto from = m_game ? m_game->CellAt(held) : std::nullopt;
  if (!from) return;
  for (const MergeCell& to : m_game->Cells()) {
    UIItemMergeBlock* block = m_game->CanMerge(*from, to) ? BlockAt(to.index) : nullptr;
    if (!block) continue;
    m_twins.push_back(to.index);
    engine::TweenScale(&block->Icon->GetNode(), 1.1f, 0.35f)
        .SetEase(Ease::InOutSine)
        .SetLoops(-1, engine::LoopType::Yoyo);
  }
}

void UIItemMergeBoard::SwellTwin(int twin, bool isOver) {
  UIItemMergeBlock* block = BlockAt(twin);
  if (!block) return;
  engine::KillTweens(&block->GetNode());
  block->GetNode().SetLocalPosition(PositionOf(twin));
  engine::TweenScale(&block->GetNode(), isOver ? kHeldSize : 1, 0.1f).SetEase(Ease::OutBack);
  if (isOver) app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::Click);
}

void UIItemMergeBoard::OnPointerUp(engine::PointerEvent& event) {
  if (&event != m_event) return;
  const int from = std::exchange(m_held, -1), touched = std::exchange(m_touched, -1);
  m_event = nullptr;
  m_idle = 0;
  Marker.SetActive(false);
  if (OnTouched) OnTouched(touched);
  if (from >= 0) {
    Drop(from, event.isCancelled);
  } else if (!event.isCancelled) {
    TellWhyItStays(touched);
  }
  if (m_isBehind && !m_isPlaying) Sync();
}

// Towards the board's middle.
ui::EArrowDirection UIItemMergeBoard::ArrowAt(int cell) const {
  return PositionOf(cell).y > 0 ? ui::EArrowDirection::Up : ui::EArrowDirection::Down;
}

void UIItemMergeBoard::TellWhyItStays(int touched) const {
  const auto cell = m_game->CellAt(touched);
  if (!cell || cell->IsBubble()) return;
  const MergeItem* item = m_game->ItemOf(cell->item);
  if (item && item->Kind() == MergeBlockType::Door)
    return void(ui::UICtrlCommonToast::OpenUI(
        config::GameTable::GetStr(MergeLook::TextOf(kDoorText, m_game->GetThemeId()))));
  const int why = m_game->IsClouded(*cell)           ? kCloudText
                  : cell->item < 1 || cell->mask < 1 ? 0
                  : cell->mask > 1                   ? kThickMaskText
                                                     : kMaskText;
  if (why > 0) ui::UICtrlCommonTips::ShowDescriptionTips(why, PlaceOf(touched), ArrowAt(touched));
}

void UIItemMergeBoard::Drop(int from, bool isCancelled) {
  UIItemMergeBlock* block = BlockAt(from);
  if (!block) return;
  const Vec3 at = block->GetNode().Position();
  const int to = PlaceUnder(at, from);
  LightTwins(-1);
  if (to < 0 && !isCancelled && OnDroppedOutside) OnDroppedOutside(from, at);
  if (!BlockAt(from)) return;
  if (to == from && !isCancelled) TellWhatItIsFor(from);
  const bool isTried = !isCancelled && to >= 0 && to != from && (!IsAllowed || IsAllowed(from, to));
  MergeSteps steps = isTried ? m_game->Drag(from, to) : MergeSteps();
  Settle(*block, from);  // from where it goes on, perhaps only once that place is open
  if (!steps.empty()) Play(std::move(steps));
}

void UIItemMergeBoard::TellWhatItIsFor(int touched) const {
  const MergeItem* item = m_game->ItemAt(touched);
  if (!item) return;
  if (const int why = m_game->WhyItMustWait(*item))
    return void(ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(why)));
  const std::string next = m_game->CheckBlockCanMerge(*item) ? m_game->GetItemIcon(item->ID + 1) : "";
  if (next.empty() || (IsAllowed && !IsAllowed(touched, touched))) return;
  const std::string picture = engine::Format("<size=90><sprite name=\"{}\"></size>", next);
  ui::UICtrlCommonTips::ShowDescriptionTips(engine::FormatText(config::GameTable::GetStr(kNextText), picture),
                                            PlaceOf(touched), ArrowAt(touched));
}

void UIItemMergeBoard::LetGo() {
  m_event = nullptr;
  Marker.SetActive(false);
  LightTwins(-1);
  const int held = std::exchange(m_held, -1);
  if (UIItemMergeBlock* block = BlockAt(held)) Settle(*block, held);
}

// ---------------------------------------------------------------- a hint

// Two that could be merged lean towards each other.
void UIItemMergeBoard::TryHint() {
  m_idle = 0;
  const auto pair = m_game->FindPair();
  if (!pair) {
    if (OnNothingToMerge) OnNothingToMerge();
    return;
  }
  StopHint();
  m_hint = *pair;
  const Vec3 way = PositionOf(pair->second) - PositionOf(pair->first);
  const float length = std::hypot(way.x, way.y);
  const auto lean = [&](int index, float side) {
    UIItemMergeBlock* block = BlockAt(index);
    if (!block || m_game->CellAt(index)->mask > 0) return;
    Node& picture = block->Icon->GetNode();
    engine::TweenMove(&picture, way * (side * 0.13f * kPitch / length), 0.2f)
        .SetEase(Ease::InOutSine)
        .SetLoops(4, engine::LoopType::Yoyo);
    engine::TweenScale(&picture, 1.16f, 0.2f).SetEase(Ease::InOutSine).SetLoops(4, engine::LoopType::Yoyo);
  };
  lean(pair->first, 1);
  lean(pair->second, -1);
}

void UIItemMergeBoard::StopHint() {
  for (int index : {m_hint.first, m_hint.second}) {
    UIItemMergeBlock* block = BlockAt(index);
    if (!block) continue;
    Node& picture = block->Icon->GetNode();
    engine::KillTweens(&picture);
    picture.SetLocalPosition({});
    picture.SetLocalScale(1);
  }
  m_hint = {-1, -1};
  m_idle = 0;
}

}  // namespace activities
