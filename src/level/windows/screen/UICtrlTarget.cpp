/*
 * Shows one target as an icon with a number or a check mark, and keeps used slots in a pool that
 * the level screens share. A slot is popped under a parent, gets its collect effect and its data,
 * counts down through OnCollected or SetCount, and is pushed back when its screen is done with it.
 * The slot remembers its type and the number it shows; the level's own target data is read here
 * but never changed.
 */
#include "level/windows/screen/UICtrlTarget.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "board/blockers/core/BlockTable.h"
#include "board/map/LevelContext.h"
#include "config/level/LevelScriptableData.h"
#include "config/tables/IconTable.h"
#include "core/GameServices.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "level/LevelManager.h"
#include "level/LevelTargets.h"

namespace level {
namespace {

using ui::GUIManager;

constexpr char ICON_SCALE_ANIMATION_NAME[] = "TargetIconscale";
constexpr char CHECK_ANIMATION_NAME[] = "UICtrlTarget_Check";
constexpr char kCollectEffect[] = "UITargetCollectEff";
constexpr int kFirstKeptAspect = 20018, kLastKeptAspect = 20031;
constexpr int kWallIcon = 30348;  // the wall lies on no cell, and has no row among the blocks

}  // namespace

// Takes a point of the interface through screen space to the 2D camera's world, flattened to z 0.
// Without a canvas above the node or without a camera the point comes back as it was.
engine::Vec3 InBoardWorld(const engine::Node& node, engine::Vec3 position) {
  const auto* canvas = node.GetInParent<engine::Canvas>();
  const engine::Camera* camera = core::GameServices::Current().Camera2D();
  if (!canvas || !camera) return position;
  const engine::Vec2 screen = canvas->WorldToScreen(position);
  const engine::Vec3 place = camera->ScreenToWorldPoint({screen.x, screen.y, 0});
  return {place.x, place.y, 0};
}

// --- the pool ---

UICtrlTarget* UICtrlTarget::PopUICtrlTarget(engine::Node* parent, const config::TargetData& data) {
  UICtrlTarget* slot = nullptr;
  // Takes the slot pushed last and drops those whose view has died meanwhile; a new one is opened
  // only when none is left.
  while (!slot && !m_cacheList.empty()) {
    slot = m_cacheList.back().Get();
    m_cacheList.pop_back();
    if (slot && !slot->IsViewValid()) slot = nullptr;
  }
  if (slot) {
    slot->SetParent(parent);
    slot->Show();
  } else {
    slot = OpenChildUI(parent);
  }
  if (slot) slot->Refresh(data);
  return slot;
}

void UICtrlTarget::PushUICtrlTarget(List& list) {
  engine::Node* home = GUIManager::Instance().CanvasOf(ui::ENGUILayer::Main);
  // The caller's list is empty from here on, so pushing it twice can't put a slot into the pool
  // twice.
  for (const auto& slot : std::exchange(list, {})) {
    if (!slot || !slot->IsViewValid()) continue;
    // A flight or scaling still under way would go on moving the slot after it is pooled or used
    // again.
    engine::KillTweens(&slot->View()->GetNode());
    slot->SetParent(home);
    if (!slot) continue;  // the whole interface goes
    slot->Close();
    m_cacheList.push_back(slot);
  }
}

void UICtrlTarget::FitRow(engine::Node& row, size_t count) {
  constexpr engine::Vec2 kSlot{150, 180};  // as it is seen, with its number
  constexpr float kBetween = 25;
  const engine::Vec2 room = engine::RectTransform::Ensure(*row.Parent()).Size();
  // The gap follows each slot but the last: 4 slots need 4 * 175 - 25 = 675. In a room of 540 by
  // 180 the scale is the smaller of 0.8 and 1, so 0.8. For no slots the width would be -25, and
  // the 1 keeps the division sound.
  const float width = float(count) * (kSlot.x + kBetween) - kBetween;
  row.SetLocalScale(std::min(room.x / std::max(width, 1.0f), room.y / kSlot.y));
}

void UICtrlTarget::Refresh(const config::TargetData& data) {
  m_type = data.lvldata ? data.lvldata->type : 0;
  // A pooled slot may come back scaled and off its place, so both are reset for the new parent.
  uiview->GetNode().SetLocalScale(1);
  SetNativePos();
}

void UICtrlTarget::Close() {
  // The effect goes back to its own pool first, so a slot at rest holds none and LoadCollectEff
  // has to be called after each pop.
  RecycleEffect();
  UICtrlBase::Close();
}

// --- what it shows ---

void UICtrlTarget::SetInfos(const config::TargetData& data, bool isGameIn) {
  ShowIconOf(data.lvldata->type);
  // During play it shows what is still needed, otherwise the amount wanted by the level's data.
  ShowNumber(isGameIn ? data.needCollect
                      : CountWanted(LevelManager::Instance().CurrentLevelScriptable().data, *data.lvldata));
  // Coins stay a number even at zero, as they count up.
  if (data.lvldata->type != kCoin && data.needCollect < 1) SetCheck();
}

void UICtrlTarget::SetInfosCoin(int type) {
  m_type = type;
  ShowIconOf(type);
  // Coins are counted in levels that have none on their board, and so no icon for them either.
  if (!*uiview->targetImage->sprite) {
    uiview->targetImage->sprite = assets::AssetManager::LoadSprite("ui_common_coin");
  }
  ShowNumber(0);
}

void UICtrlTarget::SetStatus(const config::TargetData& data, int collectNum) {
  ShowIconOf(data.lvldata->type);
  // A collectNum of -1 means that the target's own needCollect decides. The number shown is
  // needCollect in either case.
  if ((collectNum == -1 ? data.needCollect : collectNum) < 1) return SetCheck();
  ShowNumber(data.needCollect);
  uiview->uncheck.SetActive(data.insteadCollectNumToImage);
}

void UICtrlTarget::SetCount(int count) {
  // The count is an amount to take off, not a new total: 5 less 2 shows 3, while 2 less 3 ends at
  // 0 with the check mark.
  if (m_number - count > 0) {
    ShowNumber(m_number - count);
  } else {
    m_number = 0;
    SetCheck();
  }
}

void UICtrlTarget::OnCollected(const List& slots, int type, int count, bool showEffect) {
  // The first slot of that type takes the whole amount; empty slots are skipped, and a type that
  // no slot shows is ignored.
  const auto slot =
      std::ranges::find_if(slots, [type](const auto& one) { return one && one->Type() == type; });
  if (slot == slots.end()) return;
  (*slot)->SetCount(count);
  if (showEffect) (*slot)->PlayEffect();
}

void UICtrlTarget::SetCheck() {
  uiview->TargetCountObj.SetActive(false);
  uiview->uncheck.SetActive(false);
  // Further pieces can arrive after the target is done, and the check animation must not start
  // again for each.
  if (uiview->check && uiview->check->IsActive()) return;
  uiview->check.SetActive(true);
  PlayRootAnimation(CHECK_ANIMATION_NAME);
}

void UICtrlTarget::ShowIconOf(int type) {
  uiview->TargetImageObj.SetActive(true);
  uiview->TargetCountObj.SetActive(true);
  uiview->check.SetActive(false);
  uiview->uncheck.SetActive(false);
  // A reused slot may have been stopped in the middle of an animation, so its scale and angle are
  // put right before the new icon shows.
  if (uiview->RootAnim) {
    engine::Node& moved = uiview->RootAnim->GetNode();
    uiview->RootAnim->Stop();
    moved.SetLocalScale(1);
    moved.SetLocalAngle(0);
  }
  const board::BlockScriptableData* row = board::GetBlockData(type);
  SetTargetIcon(row ? row->data.TargetId : type == board::BlockerID::wall_tnt_id ? kWallIcon : 0);
}

void UICtrlTarget::SetTargetIcon(int iconId) {
  uiview->targetImage->sprite = config::GameTable::IconTableAsset.GetIcon(iconId);
  if (iconId >= kFirstKeptAspect && iconId <= kLastKeptAspect) uiview->targetImage->preserveAspect = true;
}

void UICtrlTarget::ShowNumber(int count) {
  m_number = count;
  uiview->targetNum->SetString(std::to_string(count));
}

void UICtrlTarget::SetNativePos() { uiview->GetNode().SetLocalPosition({}); }
// The slot keeps its place on the screen when the parent changes; FlyHome relies on that, and
// Refresh moves a popped slot to its parent's origin afterwards.
void UICtrlTarget::SetParent(engine::Node* parent) { uiview->GetNode().SetParent(parent, true); }

// --- something was collected ---

void UICtrlTarget::LoadCollectEff() {
  if (!uiview->CollectionEffRoot) return;
  // An effect already held is kept and only set up again, so repeated calls don't draw more from
  // the pool.
  if (!m_collectEff) m_collectEff = assets::ResourceUIPool::Instance().Pop(kCollectEffect);
  if (!m_collectEff) return;
  m_collectEff->SetParent(uiview->CollectionEffRoot.Get(), false);
  m_collectEff->SetLocalPosition({});
  m_collectEff->SetLocalScale(1);
  m_collectEff->SetActive(true);
}

void UICtrlTarget::PlayEffect() {
  constexpr int kCountedAudio = 912701;
  board::Level().Stage().PlayLimitSound(kCountedAudio);
  PlayRootAnimation(ICON_SCALE_ANIMATION_NAME);
  if (!m_collectEff) return;
  for (auto* flash : m_collectEff->AllInChildren<engine::Animation>()) flash->Play();
}

void UICtrlTarget::RecycleEffect() {
  if (m_collectEff) assets::ResourceUIPool::Instance().Push(kCollectEffect, m_collectEff.Get());
  m_collectEff = nullptr;
}

}  // namespace level
