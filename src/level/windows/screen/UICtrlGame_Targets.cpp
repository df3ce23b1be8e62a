// The targets on the level's panel: they are shown large first, fly to their places, and count down.
#include <algorithm>
#include <stdexcept>

#include "board/blockers/core/BlockTable.h"
#include "board/flights/StepStars.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "level/windows/screen/UICtrlGame.h"

namespace level {
namespace {

constexpr int kManyTargets = 4;  // from so many on they are drawn smaller

// Seconds, all of them within the time that the targets are shown.
constexpr float kAppear = 0.28f, kStay = 0.42f, kFlight = 0.34f, kBetween = 0.05f;
constexpr float kShownScale = 1.7f, kShownWidth = 270;

}  // namespace

// Builds the row anew: old slots go back to the pool, the list gets its places, and each target
// gets a slot at its own index. A slot that couldn't be made stays in the list as an empty entry,
// so the indices keep matching.
void UICtrlGame::InitTargets() {
  RemoveTargets();
  const auto* targets = LevelManager::Instance().TargetDataList;
  const int count = targets ? int(targets->size()) : 0;
  SetTargetListCount(count);
  for (int i = 0; i < count; ++i) {
    const config::TargetData& target = (*targets)[size_t(i)];
    UICtrlTarget* slot = UICtrlTarget::PopUICtrlTarget(uiview->TargetList->GetItem(i), target);
    m_curTimeTargetsCtrls.push_back(slot);
    if (!slot) continue;
    slot->LoadCollectEff();
    slot->SetInfos(target, true);
  }
  // The coin counter is made only for a level that has targets and a panel that has a place for
  // it.
  if (count == 0 || !uiview->CoinTargetParent) return;
  // Popped with empty data, so its type is 0 until SetInfosCoin sets it.
  m_coinCounter = UICtrlTarget::PopUICtrlTarget(uiview->CoinTargetParent.Get(), {});
  if (!m_coinCounter) return;
  m_coinCounter->LoadCollectEff();
  m_coinCounter->SetInfosCoin(UICtrlTarget::kCoin);
}

// Boards to come are faint.
void UICtrlGame::ShowBoards() {
  using board::MultiBoardLevelDataUtility;
  const LevelManager& level = LevelManager::Instance();
  const int count = MultiBoardLevelDataUtility::GetBoardCount(level.CurrentLevelScriptable().data);
  const int left = MultiBoardLevelDataUtility::GetBoardCount(*level.CurrentLevelScriptableData);
  // The boards left include the one being played: with 3 boards and 2 left, 3 - 2 + 1 gives 2, and
  // the text reads 2/3.
  const int current = count - left + 1;
  uiview->Boards_obj.SetActive(count > 1);
  if (count < 2 || !uiview->BoardList) return;
  uiview->BoardText->SetString(engine::Format("{}/{}", current, count));
  uiview->BoardList->CreateCells(
      count, [&](int i, engine::Node& mark) { engine::TweenFade(&mark, i < current ? 1 : 0.35f, 0); });
}

void UICtrlGame::SetTargetListCount(int count) {
  ui::UIList& list = *uiview->TargetList;
  list.CreateItems(count);
  const float scale = count < kManyTargets ? uiview->TargetScaleUpToThree : uiview->TargetScaleFour;
  // A template that leaves the scale at zero gets full size, or its targets would vanish.
  for (int i = 0; i < count; ++i) list.GetItem(i)->SetLocalScale(scale > 0 ? scale : 1);
  engine::Layout::Settle();
}

void UICtrlGame::RemoveTargets() {
  // The member list is emptied before the slots are pushed, and the coin counter joins them, so
  // one call returns everything.
  UICtrlTarget::List all = std::exchange(m_curTimeTargetsCtrls, {});
  if (m_coinCounter) all.push_back(std::exchange(m_coinCounter, nullptr));
  UICtrlTarget::PushUICtrlTarget(all);
}

// They appear in the middle of the screen, side by side, and go one after the other.
void UICtrlGame::FlyTargetsIn() {
  if (!uiview->TargetShowPlace) return;
  const int count = int(m_curTimeTargetsCtrls.size());
  for (int i = 0; i < count; ++i) {
    const auto& slot = m_curTimeTargetsCtrls[size_t(i)];
    if (!slot) continue;
    engine::Node& node = slot->View()->GetNode();
    slot->SetParent(uiview->TargetShowPlace.Get());
    // The row is centred on the show place: three slots stand at -270, 0 and 270, a single one at
    // 0.
    node.SetLocalPosition({(float(i) - float(count - 1) / 2) * kShownWidth, 0, 0});
    node.SetLocalScale(0);
    engine::TweenScale(&node, kShownScale, kAppear).SetEase(engine::Ease::OutBack);
    // The first leaves after 0.42 seconds, when its growth of 0.28 is over, and the third after
    // 0.52. The slot may be gone by then, so it is tested again.
    RegisterTimer(kStay + float(i) * kBetween, [this, slot, i] {
      if (slot) FlyHome(*slot, uiview->TargetList->GetItem(i));
    });
  }
}

void UICtrlGame::FlyHome(UICtrlTarget& slot, engine::Node* place) {
  engine::Node& node = slot.View()->GetNode();
  // Ends the scaling of the entrance, which would otherwise work against the one started below.
  engine::KillTweens(&node);
  slot.SetParent(place);
  // Read after the change of parent: it is now the offset from the slot's final place, and the
  // path ends at zero.
  const engine::Vec3 from = node.LocalPosition();
  // From an offset of (100, 200) the path bends through (-4, 90) on its way.
  const engine::Vec3 aside{from.x * 0.2f - from.y * 0.12f, from.y * 0.45f, 0};  // a little curve
  engine::TweenScale(&node, 1, kFlight).SetEase(engine::Ease::InOutQuad);
  engine::TweenPath(&node, {aside, {}}, kFlight)
      .SetEase(engine::Ease::InOutQuad)
      .OnComplete([self = engine::Ref<UICtrlTarget>(&slot)] {
        if (self) self->PlayEffect();
      });
}

void UICtrlGame::RequestTargetPos() {
  LevelManager& level = LevelManager::Instance();
  if (!level.TargetDataList || level.Map().IsDestroyed()) return;
  auto& targets = *level.TargetDataList;
  for (size_t i = 0; i < targets.size(); ++i) {
    // The place is measured and not the slot, so the point is right even while the slot is still
    // shown in the middle of the screen.
    if (engine::Node* place = uiview->TargetList->GetItem(int(i)))
      targets[i].pos = InBoardWorld(*place, place->Position());
  }
  if (engine::Node* moves = uiview->LimitRoot_trans.Get())
    level.Shared<board::StepStars>().from = InBoardWorld(*moves, moves->Position());
  const engine::Ref<engine::Node> coins = uiview->CoinTargetParent;
  // Without a place for coins the map gets the zero point.
  level.Map().OnGetTargetPos(targets, coins ? InBoardWorld(*coins, coins->Position()) : engine::Vec3{});
}

void UICtrlGame::OnTargetCountChange(int type, int amount, bool showEffect) {
  const auto* targets = LevelManager::Instance().TargetDataList;
  if (!targets) return;
  UICtrlTarget::OnCollected(m_curTimeTargetsCtrls, type, amount, showEffect);
  // The success animation waits until no target needs anything more; it looks at the level's list,
  // not at the numbers in the slots.
  if (std::ranges::any_of(*targets, [](const config::TargetData& one) { return one.needCollect > 0; }))
    return;
  m_monster.PlayTopMonsterAnima(TopMonsterRigType::enSuccess);
}

void UICtrlGame::OnBonusTimeState(int negativeCoins) {
  // A coin level keeps its targets in view and doesn't change over to the coin group.
  if (LevelManager::Instance().LevelType() == config::MainLevelType::CoinLevel) return;
  uiview->TargetList.SetActive(false);
  uiview->ConvertCoinGroup_obj.SetActive(true);
  uiview->ShowObstacleInfo_btn.SetActive(false);
  // SetCount subtracts, so a negative amount counts up: from 0, an amount of -5 shows 5.
  if (m_coinCounter) m_coinCounter->SetCount(negativeCoins);
}

void UICtrlGame::OnConvertCoinCountChange(int negativeCoins) {
  if (!m_coinCounter) return;
  m_coinCounter->SetCount(negativeCoins);
  m_coinCounter->PlayEffect();
}

}  // namespace level
