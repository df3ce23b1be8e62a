/*
 * Shows one thing of the land, passes taps on it to its price or picks it up, and plays its
 * opening. RefreshItem works out the look anew from the manager's state, so it can be called after
 * any change; while m_isOpening is set it does nothing. A tap ends in TryUnlockItem, and what came
 * of it returns through the map as OnStage or OnUnlocked, which may start Perform. InitItem has to
 * come first, since the other methods read m_item unchecked.
 */
#include "exploration/things/FogExplorationItem.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "config/GameTable.h"
#include "engine/motion/Tween.h"
#include "exploration/films/FogExplorationGuideManager.h"
#include "exploration/films/FogStoryActions.h"
#include "exploration/films/FogStorySessionManager.h"
#include "exploration/FogExplorationActivityManager.h"
#include "exploration/land/LandEvents.h"
#include "exploration/land/LandPin.h"
#include "exploration/land/MapCameraController.h"
#include "exploration/things/FogExplorationMap.h"
#include "exploration/things/QuietLand.h"
#include "exploration/windows/FogExplorationFlight.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace exploration {

using app::VibrateScene;
using core::EventDispatcher;
using engine::Seconds;
using engine::Vec3;
using Kind = FogExplorationItemUnlockType;

namespace {

constexpr int kAreasAhead = 5;      // things that stand further under the clouds aren't drawn
constexpr float kBeforeHit = 0.5f;  // until her axe comes down
constexpr float kAfterHit = 1.1f;   // until she has finished
constexpr float kEffectTime = 1.5f;
constexpr int kUnderCloudsText = 23705;
constexpr const char* kUnlockClip = "ui_anim_FogExplorationItemUnlockAnim";

void PlayThingSound(const std::string& name) {
  if (!name.empty()) app::AudiosManager::Instance().PlayAudioByName(name, 1);
}

}  // namespace

void FogExplorationItem::InitItem(const FogExplorationItemData& item) {
  // Just the address is kept, so the data must outlive this thing.
  m_item = &item;
  GetNode().SetLocalPosition(item.Position);
  // A scale of zero in the data leaves the prefab's own.
  if (item.Scale.Length() > 0) GetNode().SetLocalScale(item.Scale);
  GetNode().SetLocalRotation(engine::Quat::Euler(item.Rotation));
  IconRenderer->sortingOrder = item.SpriteOrder;
  // This rank comes before the clouds, so a gift hears taps even under them; PickUp then says why
  // it can't be had yet.
  if (item.ItemUnlockType == Kind::SendRewardItem) Area->rank = LandRank::FogExplorationItemSendReward;
  Area->Tapped.Add(engine::On<&FogExplorationItem::OnClickItem>(this));
  RefreshItem();
}

void FogExplorationItem::OnDestroyed() {
  if (Area) Area->Tapped.Remove(engine::On<&FogExplorationItem::OnClickItem>(this));
  // The window hangs in the pin layer and not under this node, so it has to be given back by hand.
  if (m_popWindow) m_popWindow->Recycle();
}

// ---------------------------------------------------------------- its look

void FogExplorationItem::RefreshItem() {
  // Until the performance is over the thing keeps its old look, whatever the manager says already.
  if (m_isOpening) return;
  const bool isOpen = Event().IsItemUnlock(m_item->ItemId);
  if (isOpen && m_item->AfterUnlockAssetName.empty()) return GetNode().Destroy();

  // With clouds open up to area 3, things of area 8 are drawn and those of area 9 are not. Gifts
  // and things with the shield flag don't depend on this distance.
  const bool isNear = m_item->IsShieldCloudAreaUnlockCheck ||
                      m_item->ItemUnlockType == Kind::SendRewardItem ||
                      Event().GetCurUnlockCloudMaxID() >= m_item->BelongCloudAreaId - kAreasAhead;
  const auto* films = FogStorySessionManager::Instance();
  const bool isHidden = (m_item->IsBornHide && !Event().IsShown(m_item->ItemId)) ||
                        (films && films->IsStillHidden(m_item->ItemId));
  GetNode().SetActive(isNear && !isHidden);

  std::string look = isOpen ? m_item->AfterUnlockAssetName : m_item->SpriteName;
  if (!isOpen && m_item->ItemUnlockType == Kind::MultiProgressItem && !m_item->StringParams.empty()) {
    const size_t stage = size_t(Event().GetMultiProgressItemStage(m_item->ItemId));
    // The stage picks the picture, and the last one serves for any stage beyond: with three
    // pictures, stage 0 takes the first and stage 5 the third.
    look = m_item->StringParams[std::min(stage, m_item->StringParams.size() - 1)];
  }
  IconRenderer->sprite = assets::AssetManager::LoadSprite(look);
  // What is left of an opened thing gets an empty rectangle, so that taps go past it. The sprite
  // must be set before, since DrawnBounds measures it.
  Area->rect = isOpen ? engine::Rect() : DrawnBounds();
  if (isOpen) ClosePopWindow(false);
  // Calling this again on a shown window just updates its contents; it doesn't pop up a second
  // time.
  if (OpensPopWindowItself()) ShowPopWindow();
  const bool liesThere = m_item->ItemUnlockType == Kind::SendRewardItem && !isHidden &&
                         Event().IsCloudAreaUnlocked(m_item->BelongCloudAreaId);
  if (liesThere) PointAtIt();
}

void FogExplorationItem::ShowHide(bool isShown) {
  constexpr float kPopsUp = 0.4f;  // seconds
  // Whether it is there is decided by RefreshItem; isShown merely adds the growing, and that only
  // if the thing came out active.
  RefreshItem();
  if (isShown && GetNode().IsActive()) {
    engine::TweenScale(&GetNode(), 0.01f, kPopsUp).From().SetEase(engine::Ease::OutBack);
  }
}

void FogExplorationItem::PointAtIt() {
  auto* guides = m_item->TriggerGuideId > 0 ? FogExplorationGuideManager::Instance() : nullptr;
  if (guides) guides->CheckGuideOnBubbleShow(m_item->TriggerGuideId, *this);
}

// Without the empty frame that each picture has around its foot.
engine::Rect FogExplorationItem::DrawnBounds() const {
  return IconRenderer->sprite ? IconRenderer->sprite->DrawnBounds() : engine::Rect();
}

void FogExplorationItem::ShowHighlight(bool isOn) {
  constexpr engine::Color kLit = engine::Color::Hex(0xFFF0A8);
  IconRenderer->color = isOn ? kLit : engine::Color();
}

// ---------------------------------------------------------------- its price

engine::Vec2 FogExplorationItem::PriceOffset() const {
  // From the foot to the top of the drawn part, and on by the row's offset: a top at 2 and an
  // offset of 0.5 give 2.5.
  return {m_item->PopWindowPosOffsetX, DrawnBounds().Top() + m_item->PopWindowPosOffsetY};
}

// A hand, or the tasks that a gate waits for: these are there as soon as the thing can be seen.
bool FogExplorationItem::OpensPopWindowItself() const {
  const bool isItself = m_item->ItemUnlockType == Kind::ClickHandToUnlockItem ||
                        m_item->ItemUnlockType == Kind::CollectItemToUnlock;
  return isItself && !Event().IsItemUnlock(m_item->ItemId) &&
         Event().IsItemUnlock(m_item->PreUnlockItemIds) &&
         Event().IsCloudAreaUnlocked(m_item->BelongCloudAreaId);
}

void FogExplorationItem::ShowPopWindow() {
  const bool hasNone =
      m_item->ItemUnlockType == Kind::SendRewardItem || m_item->ItemUnlockType == Kind::ChangeRendererItem;
  if (hasNone || m_isOpening || Event().IsItemUnlock(m_item->ItemId)) return;
  // Taken from the pool at the first need and kept from then on. Without a layer or a window
  // nothing is remembered, so the next call tries again.
  if (!m_popWindow) {
    engine::Node* layer = LandPin::Layer();
    m_popWindow = layer ? assets::ResourceUIPool::Instance().Pop<FogExplorationItemPopWindow>(
                              "FogExplorationItemPopWindow", layer)
                        : nullptr;
    if (!m_popWindow) return;
    m_popWindow->Init(GetNode(), *m_item, PriceOffset());
  }
  m_popWindow->RefreshRender();
  m_popWindow->ShowPopWindow();
  // During a film the window counts as shown but is switched off, so that PutPriceAway(false) can
  // bring it back afterwards.
  if (FogStorySessionManager::Instance() && FogStorySessionManager::Instance()->IsPlaying())
    PutPriceAway(true);
  PointAtIt();
}

void FogExplorationItem::PutPriceAway(bool isAway) {
  if (HasPopWindow()) m_popWindow->SetActive(!isAway);
}

// What the explorer walks away from is no longer asked; hands and gates stay.
void FogExplorationItem::ClosePopWindow(bool isWalking) {
  if (m_popWindow && !(isWalking && OpensPopWindowItself())) m_popWindow->PlayCloseAnim();
}

// ---------------------------------------------------------------- taps

void FogExplorationItem::OnClickItem() {
  if (m_isOpening || Event().IsItemUnlock(m_item->ItemId)) return;
  if (m_item->ItemUnlockType == Kind::SendRewardItem) return PickUp();
  // The first tap brings up the price; with the price up, a tap on the thing is the same as one on
  // its window, and pays.
  if (HasPopWindow()) return m_popWindow->OnClickPopWindow();
  FogExplorationGuideManager::ReadAgain(m_item->TriggerGuideId);
  ShowPopWindow();
  if (auto* map = FogExplorationMap::Instance()) map->OnItemClicked(*this);
}

void FogExplorationItem::PickUp() {
  if (!Event().IsCloudAreaUnlocked(m_item->BelongCloudAreaId)) {
    PlayThingSound("Audio_UI_Fogexploration_ItemTap");
    return void(ui::UICtrlCommonToast::OpenUI(config::GameTable::GetStr(kUnderCloudsText)));
  }
  PlayThingSound(m_item->Gift().isCoin ? "Audio_UI_Coin_Appear" : "Audio_UI_Fogexploration_StaCollect");
  app::VibrateManager::Instance().TriggerVibrate(VibrateScene::FogExplorationRewardCollectItemClick);
  // Nothing is changed here on success: the flight to the counter and the removal follow in
  // OnUnlocked.
  Event().TryUnlockItem(m_item->ItemId);
}

Vec3 FogExplorationItem::Middle() const { return GetNode().ToWorld(DrawnBounds().Center()); }

Vec3 FogExplorationItem::OnScreen() const {
  const auto* camera = MapCameraController::Instance();
  const auto* canvas = LandPin::Layer() ? LandPin::Layer()->GetInParent<engine::Canvas>() : nullptr;
  // Without a camera or a canvas there is no place to compute, and an empty position goes back.
  if (!camera || !canvas) return {};
  // From the land to the screen, and from there into the space of the canvas, where the gift
  // flies.
  return canvas->Root().ScreenToWorld(camera->WorldToScreenPoint(Middle()).XY());
}

// ---------------------------------------------------------------- opening

void FogExplorationItem::OnStage() {
  // The price changes at once, the picture waits for the hit in Perform. m_isOpening stays unset
  // here, or RefreshItem there would do nothing.
  if (m_popWindow) m_popWindow->RefreshRender();
  Perform(false, Alive()).Start();
}

void FogExplorationItem::OnUnlocked() {
  ShowHighlight(false);
  ClosePopWindow(false);
  if (m_item->ItemUnlockType == Kind::SendRewardItem) {
    // The starting point is taken from the picture, so this comes before Destroy.
    FlyToCounter(m_item->Gift(), OnScreen());
    return GetNode().Destroy();
  }
  if (!m_item->RolePlayAniName.empty()) {
    // Set before Perform starts: the map asks IsOpening right after this call, and if it is set
    // leaves OnOpeningDone to Perform.
    m_isOpening = true;
    LeaveOutOfCounter(m_item->Gift());
    Perform(true, Alive()).Start();
    return PlayFilm();
  }
  if (m_item->UnlockCloudId > 0) EventDispatcher::Notify(event::OnShowUnlockCloudArea, m_item->UnlockCloudId);
  PlayFilm();
  // Last, because it destroys the node when nothing is left of the thing.
  RefreshItem();
}

// Once she has finished.
void FogExplorationItem::PlayFilm() {
  auto* films = FogStorySessionManager::Instance();
  if (films && !m_item->GenerateTimeLinePrefabName.empty()) {
    films->TryPlayTimeline(m_item->GenerateTimeLinePrefabName);
  }
}

// The explorer comes and does her part. All is kept already: whoever leaves meanwhile finds it done.
engine::Task<> FogExplorationItem::Perform(bool isLast, engine::CancelToken alive) {
  // Lives in the coroutine's frame, so it holds across the waits until the performance ends.
  const QuietLand quiet;
  const Vec3 place = m_item->Position;
  EventDispatcher::Notify(event::SetCameraMoveToTargetPos, place, {});
  // She is put in place, facing the thing, before the animation is asked for. The waits below run
  // on their own clock and don't ask whether she is there.
  EventDispatcher::Notify(event::StraightMovePlayerToTargetPos, m_item->RoleId, place + m_item->RolePos,
                          place);
  EventDispatcher::Notify(event::SetRolePlayAnim, m_item->RoleId, m_item->RolePlayAniName);
  co_await Seconds(kBeforeHit, alive);
  PlayEffects();
  // A paid stage changes its picture at the hit, after 0.5 seconds, and holds the quiet for
  // another 1.1, which makes 1.6 in all.
  if (!isLast) {
    RefreshItem();
    co_await Seconds(kAfterHit, alive);
    co_return;
  }
  if (m_item->UnlockCloudId > 0) EventDispatcher::Notify(event::OnShowUnlockCloudArea, m_item->UnlockCloudId);
  FlyToCounter(m_item->Gift(), OnScreen(), true);
  // The clip is for things that vanish. Where something is left the length is 0, and the new
  // picture comes without that wait.
  const float length = m_item->AfterUnlockAssetName.empty() ? ItemAnimation->Play(kUnlockClip) : 0;
  if (auto* map = FogExplorationMap::Instance()) map->ShowNextPrices(m_item->ItemId);
  co_await Seconds(length, alive);
  // The flag falls before RefreshItem, which would return at once otherwise, and before
  // OnOpeningDone, which looks for things that are still opening.
  m_isOpening = false;
  RefreshItem();
  if (auto* map = FogExplorationMap::Instance()) map->OnOpeningDone();
}

void FogExplorationItem::PlayEffects() {
  PlayThingSound(m_item->AudiosName);
  app::VibrateManager::Instance().TriggerVibrate(VibrateScene::FogExplorationObstacleDestroyed);
  auto& pool = assets::ResourcePool::Instance();
  // Put under the parent, so that the effect isn't taken along when the thing is destroyed.
  engine::Node* effect =
      m_item->ParticleName.empty() ? nullptr : pool.Pop(m_item->ParticleName, GetNode().Parent());
  if (effect) {
    effect->SetPosition(GetNode().ToWorld(DrawnBounds().Center()));
    effect->SetActive(true);
    pool.Push(m_item->ParticleName, effect, kEffectTime);
  }
  if (m_item->UnlockPerform) FogItemUnlockPerformDispatcher::Dispatch(*m_item->UnlockPerform);
}

}  // namespace exploration
