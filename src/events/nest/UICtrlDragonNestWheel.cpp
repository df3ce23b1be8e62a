/*
 * Runs the wheel window, where tokens are turned into hits on one boss. TrySpin gets the finished
 * result from Nest() and Turn only shows it: the wheel rolls, Hit sends a ball at the boss, and
 * ShowTotal moves the bar and claims the stages it has reached. m_isSpinning is set throughout,
 * which keeps out a second turn and a catch-up by event; in auto mode Turn ends by calling TrySpin
 * again. A partner's new points take the same way through Hit, started by CatchUp. Slot() is
 * looked up again after waits, because the slot can change meanwhile.
 */
#include "events/nest/UICtrlDragonNestWheel.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "assets/ResourcePool.h"
#include "config/GameTable.h"
#include "core/utils/Random.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "engine/motion/Tween.h"
#include "events/nest/DragonNestWindows.h"
#include "events/nest/M3DragonMgr.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace events {

using config::GameTable::GetStr;
using core::Utils::GetNumberString;
using engine::On;
using Result = DragonNestWheelSlotType;
using enum DragonNestWheelBtnType;

namespace {

enum Text {
  TooFewTokens = 23089,
  NoTokens = 23090,
  IsOver = 23104,
  IsBeaten = 23131,
  MultiplierIsFixed = 23135
};
enum Audio {
  TipEnds = 763,
  Lands = 764,
  BossComes = 768,
  Flies = 772,
  FliesHard = 773,
  Hits = 774,
  HitsLast = 775,
  TipBegins = 776
};

constexpr float kAutoPause = 1.05f;
constexpr int kPlaces = 10, kDegrees = 360 / kPlaces;

void Toast(int text) { ui::UICtrlCommonToast::OpenUI(GetStr(text)); }
assets::ResourceUIPool& Pool() { return assets::ResourceUIPool::Instance(); }
void Play(int audio) { app::AudiosManager::Instance().PlayOneShot(audio); }

// After these two Turn shows a tip in the middle of the wheel; after other results the boss is
// hit.
bool IsSpecial(int result) { return result == int(Result::Free) || result == int(Result::Strike); }

// One of those that bring it.
int PlaceOf(const DragonNestSpin& spin) {
  // The result is decided already; this finds where the wheel must stop to show it. A strike turn
  // matches the places by Score, others by Type, and among several matches chance picks one.
  // RandomRange leaves out its upper bound, so the index stays within the list. Without a match it
  // is place 0.
  std::vector<int> places;
  const int group = DragonNestWheel::GetGroupID();
  for (int slot = 1; slot <= kPlaces; ++slot) {
    const auto* usual = config::GameTable::DragonNestWheelSlotWeightTableAsset.LookupSlot(group, slot);
    const auto* strike = config::GameTable::DragonNestWheelStrikeSlotWeightTableAsset.LookupSlot(group, slot);
    if (spin.type == Strike ? strike && strike->Score == spin.result : usual && usual->Type == spin.result)
      places.push_back(slot);
  }
  return places.empty() ? 0 : places[size_t(core::Utils::RandomRange(0, int(places.size())))];
}

// Now and then it almost stays in the place before.
ui::WheelTurn TurnTo(const DragonNestSpin& spin) {
  // A place is 36 degrees wide, so 12 degrees to either side of its middle still point at it.
  // Place 4 lies at 144, and the wheel stops at 132, 144 or 156.
  constexpr int kAside = 12;
  constexpr float kCreep = 13;
  // Special results stop near the edge half of the time, 30 and 50 not at all, the others one time
  // in ten. A strike turn has no such stop. Near the edge means 12 degrees further, with creep
  // set.
  const int chance = IsSpecial(spin.result) ? 50 : spin.result == 30 || spin.result == 50 ? 0 : 10;
  const bool isEdge = spin.type != Strike && core::Utils::RandomRange(0, 100) < chance;
  const int aside = isEdge ? kAside : kAside * core::Utils::RandomRange(-1, 2);
  return {.to = float(PlaceOf(spin) * kDegrees + aside), .creep = isEdge ? kCreep : 0};
}

}  // namespace

int UICtrlDragonNestWheel::MultiplierUpTo(int tokens) {
  // The list rises, so the last one that fits is the largest. If even the smallest is too much, as
  // with 0 tokens, the answer is 1; it doesn't promise that a turn can be paid, which CanSpin has
  // to tell.
  int best = 1;
  for (const int each : DragonNestWheel::Multipliers) {
    if (each <= tokens) best = each;
  }
  return best;
}

// ---------------------------------------------------------------- it opens and closes

void UICtrlDragonNestWheel::RegisterEvent() {
  AddEvent(event::OnDragonNestSlotsUpdate, On<&UICtrlDragonNestWheel::OnPartners>(this));
  // Down and up are heard apart, not as one click: the press itself starts a turn, and its length
  // decides whether auto mode begins.
  AddUIEvent(&uiview->SpinBtn->GetNode(), On<&UICtrlDragonNestWheel::OnBtnDown>(this), "onDown");
  AddUIEvent(&uiview->SpinBtn->GetNode(), On<&UICtrlDragonNestWheel::OnBtnUp>(this), "onUp");
  AddUIClickEvent(uiview->MultiChangeBtn, [this] { OnClickMultiChangeBtn(); });
  AddUIClickEvent(uiview->BossBtn, [this] {
    if (m_boss) m_boss->Tap();
  });
  AddUIClickEvent(uiview->InfoBtn, [this] {
    if (!m_isSpinning) UICtrlDragonNestInstruction::OpenUI();
  });
}

void UICtrlDragonNestWheel::OnShow() {
  m_isSpinning = m_isPressed = m_hasShownIdleHand = false;
  m_lowSpins = 0;
  m_lastTouch = engine::Time::Scaled();
  SetAuto(false);
  ShowClock(Nest().RemainTime());
  // The wheel lies as the last turn left it. Turn stores its goal before the wheel moves, so this
  // holds for a turn that was cut short, too.
  uiview->WheelRootTransform->SetAngle(NestData().LastWheelRotation);
  uiview->GuideHand.SetActive(false);
  uiview->BossHitTextGroup.SetActive(false);
  uiview->CenterTipsAnimation.SetActive(false);
  // A third of the tokens is the limit, so that they last for some turns: with 100 tokens it is
  // the largest multiplier up to 33. ShowSpinType replaces it when a free or strike turn is due.
  m_multiplier = MultiplierUpTo(NestData().CoinNum / 3);
  ShowSpinType();
  Nest().LogSpinShow(SlotID(), m_multiplier);

  const DragonSlotInfo* slot = Slot();
  // What follows reads the boss's stage scores. Without a slot or its boss only the wheel is set
  // up, and m_boss may stay null, which is why its users test it.
  if (!slot || !slot->Boss()) return;
  if (!m_boss) m_boss = DragonNestBoss::Make(slot->BossID, *uiview->BossRoot);
  if (m_boss) m_boss->Show(slot->GetStageRewards.Count());
  uiview->MyScoreInfos->ShowSelf();
  uiview->MyScoreInfos->RefreshScore(slot->Score);
  uiview->OtherScoreInfos->ShowPartner(*slot);
  // The partner starts at what was shown last, not at what he has now. With a last total of 500,
  // 300 points of the player's and 260 of the partner's, he starts at 200, and CatchUp brings the
  // other 60.
  uiview->OtherScoreInfos->RefreshScore(
      std::clamp(slot->LastTotalScore - slot->Score, 0, slot->GetInviteScore()));
  uiview->ProgressBar->SetValueRange({0, float(slot->Boss()->StageScore.back())});
  uiview->ProgressBar->SetValue(float(slot->LastTotalScore), false);
  ShowBoxes();
}

// Catching up waits for the end of the opening, so that the partner's hit is seen. OnPartners
// holds back during the opening for the same reason.
void UICtrlDragonNestWheel::OnOpenAnimationEnd() {
  Play(BossComes);
  CatchUp();
  CheckGuide(Alive()).Start();
  LookOn(Alive()).Start();
}

void UICtrlDragonNestWheel::OnEnd() {
  // Has to come before SetAuto(false), because the report includes whether auto mode was on. It
  // covers a turn that was left before ShowTotal could report it.
  ReportTurn();
  SetAuto(false);
  M3DragonMgr::Instance().GetAllGroupsRequest();
}

void UICtrlDragonNestWheel::Tick() {
  CheckHold();
  ShowHints();
}

// ---------------------------------------------------------------- a turn

void UICtrlDragonNestWheel::OnBtnDown(engine::PointerEvent) {
  if (!TakesTaps()) return;
  m_isPressed = true;
  m_pressTime = 0;
  // A press ends auto mode, so the button that started it also stops it. If a turn is still
  // running, TrySpin then does nothing and that turn is the last.
  SetAuto(false);
  TrySpin();
  const bool isHoldToTell = ui::CommonGuideHelper::IsType(ui::EnGuideType::enDragonNestLongPress) &&
                            Nest().IsNeedGuide(DragonNestMgr::GUIDE_STEP_LONG_PRESS);
  if (isHoldToTell) return ui::CommonGuideHelper::OnTargetIsGone();  // he has only tapped
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
}

void UICtrlDragonNestWheel::OnBtnUp() {
  m_isPressed = false;
  uiview->AutoProgressEffectImage.SetActive(false);
}

void UICtrlDragonNestWheel::TrySpin() {
  constexpr int kLow = 10;
  if (m_isSpinning) return;
  if (Nest().IsRunning()) Nest().Robots().Advance();  // one may just have beaten the boss
  // In auto mode tokens that no longer cover the multiplier lower it, and the turning goes on:
  // with 7 tokens left it becomes the largest multiplier up to 7. By hand the chosen one is kept
  // and CanSpin decides.
  if (m_isAuto && m_type == Normal && NestData().CoinNum < m_multiplier) {
    m_multiplier = MultiplierUpTo(NestData().CoinNum);
    ShowMultiplier();
  }
  if (Nest().CanSpin(SlotID(), m_multiplier)) {
    if (m_multiplier <= kLow) ++m_lowSpins;
    return Turn(Nest().Spin(SlotID(), m_multiplier), Alive()).Start();
  }
  // Remembered because SetAuto clears it: if auto mode ends at a beaten boss, no toast is needed.
  // The reasons are tested in this order, so a beaten boss or a finished event is named before a
  // lack of tokens.
  const bool wasAuto = m_isAuto;
  SetAuto(false);
  if (NestData().IsCompleteCurrentBoss(SlotID())) {
    OnPartners();
    if (!wasAuto) Toast(IsBeaten);
  } else if (!Nest().IsRunning()) {
    Toast(IsOver);
  } else {
    Toast(NestData().CoinNum > 0 ? TooFewTokens : NoTokens);
  }
}

// Shows a result that is settled before the wheel moves; cutting it short changes only what is
// seen. The callers set it going and don't wait for it.
engine::Task<> UICtrlDragonNestWheel::Turn(DragonNestSpin spin, engine::CancelToken shown) {
  const ui::WheelTurn turn = TurnTo(spin);
  NestData().LastWheelRotation = turn.to;
  m_isSpinning = true;
  // Kept until ReportTurn fetches it. It is the multiplier this turn was made with, whatever
  // m_multiplier is by then. Free and Strike results aren't noted.
  if (!IsSpecial(spin.result)) m_unreported = spin.multiplier;
  // Only the number on the button is lowered here; ShowSpinType reads the true one from NestData
  // after the turn.
  if (spin.type == Free) --m_freeSpins;
  ShowSpinBtn();
  co_await uiview->WheelRootTransform->Turn(turn, shown);
  if (IsSpecial(spin.result)) {
    co_await ShowCenterTips(Result(spin.result), shown);
  } else {
    const int friends = Slot() ? Slot()->GetInviteScore() : 0;
    // Where the bar has to go: the player's score before, what he gained and the partner's share.
    // 200 + 50 + 80 gives 330, and Hit takes the 80 off again to show 250 as his own.
    const int total = spin.score.OldScore + spin.score.AddScore + friends;
    // A strike turn comes first, so it hits hardest even with a small result.
    const DragonNestHit hit = spin.type == Strike                     ? DragonNestHit::Hardest
                              : spin.result >= int(Result::Score_100) ? DragonNestHit::Hard
                                                                      : DragonNestHit::Soft;
    Play(Lands);
    engine::Task<> attack = Hit({spin.score.AddScore, total, friends, hit}, shown);
    // In auto mode at least this pause lies between the landing and the next turn. The attack is
    // awaited in either case, so the next turn doesn't begin before the bar has moved.
    if (m_isAuto) co_await engine::Seconds(kAutoPause);
    co_await attack;
  }
  // m_type is still the kind this turn was played as, while Nest() tells the next one. Half of the
  // animation is awaited, so that ShowSpinType changes the backgrounds in the middle of the flip.
  if ((m_type == Strike) != (Nest().SpinType() == Strike))  // it turns its other face up
    co_await engine::Seconds(uiview->Wheel->Play("nest_wheel_flips") / 2);
  // Cleared before TrySpin, which would return at once otherwise and end auto mode's chain of
  // turns.
  m_isSpinning = false;
  ShowSpinType();
  if (m_isAuto) {
    TrySpin();
  } else {
    TryGuide(DragonNestMgr::GUIDE_STEP_BOSS_MULTI_CHANGE);
  }
}

// Once what it has reached is claimed, or as he leaves.
void UICtrlDragonNestWheel::ReportTurn() {
  // Reading the field also empties it, so a turn that ShowTotal has reported isn't reported again
  // by OnEnd. 0 means that nothing is waiting.
  if (const int multiplier = std::exchange(m_unreported, 0))
    Nest().LogSpinResult(SlotID(), multiplier, m_isAuto);
}

// It belongs to the player already; here he hears of it.
engine::Task<> UICtrlDragonNestWheel::ShowCenterTips(Result result, engine::CancelToken) {
  uiview->CenterTipsFreeObj.SetActive(result == Result::Free);
  uiview->CenterTipsStrikeObj.SetActive(result == Result::Strike);
  uiview->CenterTipsAnimation.SetActive(true);
  Play(TipBegins);
  const float seconds = uiview->CenterTipsAnimation->Play("ui_anim_DragonNest_Wheel_CenterTips");
  // A higher speed shortens the tip: at 2, an animation of 1.5 seconds is taken away after 0.75.
  co_await engine::Seconds(seconds / Speed());
  uiview->CenterTipsAnimation.SetActive(false);
  Play(TipEnds);
}

// ---------------------------------------------------------------- what it does to the boss

engine::Task<> UICtrlDragonNestWheel::Hit(Attack attack, engine::CancelToken shown) {
  constexpr float kFlyTime = 0.5f;
  const bool isHard = attack.hit != DragonNestHit::Soft;
  const char* name = isHard ? "DragonNestHitMagic" : "DragonNestHit";
  engine::Node* ball = Pool().Pop(name, uiview->BossHitEffectRoot.Get());
  Play(isHard ? FliesHard : Flies);
  // Without a ball only the flight is missing; the wait, the sounds and the new scores follow all
  // the same.
  if (ball) {
    const engine::Vec3 start = (attack.isMine ? uiview->SelfHitStart : uiview->OtherHitStart)->Position();
    const engine::Vec3 end = uiview->BossHitEffectRoot->Position();
    // The ball flies in a bend: it passes a point left of its start and halfway between start and
    // end in height.
    const engine::Vec3 beside{start.x + (attack.isMine ? -2.4f : -0.6f), (start.y + end.y) / 2, 0};
    ball->SetPosition(start);
    ball->SetActive(true);
    // The pool gets the flight time along, so the ball is handed back when it lands and not now.
    Pool().Push(name, ball, kFlyTime / Speed());
    engine::TweenPathWorld(ball, {beside, end}, kFlyTime / Speed()).SetEase(engine::Ease::InQuad);
  }
  co_await engine::Seconds(kFlyTime / Speed());

  const DragonSlotInfo* slot = Slot();
  if (!slot || !slot->Boss()) co_return;
  PlayHitEffect();
  Play(attack.total < slot->Boss()->StageScore.back() ? Hits : HitsLast);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::DragonNestBossHit);
  if (m_boss) m_boss->Hit(attack.hit);
  // Only the player's own hit shows its points; the partner's moves the scores alone.
  if (attack.isMine) {
    uiview->BossHitText->SetString("+" + GetNumberString(attack.points));
    uiview->BossHitTextGroup.SetActive(true);
    uiview->BossHitTextGroup->Play("nest_points_rise");
  }
  // Given are the new scores, not the gain: with a total of 330, of which 80 are the partner's,
  // the player's goes to 250.
  uiview->MyScoreInfos->AddScoreByTween(attack.total - attack.friends);
  uiview->OtherScoreInfos->AddScoreByTween(attack.friends);
  co_await ShowTotal(attack.total, shown);
}

void UICtrlDragonNestWheel::PlayHitEffect() {
  constexpr std::array kColors{"Gold", "Blue", "Green", "Red", "Purple"};
  constexpr float kSeconds = 2;
  const DragonSlotInfo* slot = Slot();
  if (!slot) return;
  // Ids 1 to 5 stand for the colours in order, and others are held to the nearest end. The number
  // after it is the stage being fought: boss 2 with one stage claimed uses BossHitEffectBlue2.
  const size_t color = size_t(std::clamp(slot->BossID.Get(), 1, int(kColors.size()))) - 1;
  const std::string name =
      engine::Format("BossHitEffect{}{}", kColors[color], slot->GetStageRewards.Count() + 1);
  engine::Node* effect = Pool().Pop(name, uiview->BossHitEffectRoot.Get());
  if (!effect) return;
  effect->SetActive(true);
  Pool().Push(name, effect, kSeconds);
}

// A gift is paid as the bar reaches it. When the boss has lost the last stage, the island has more to tell.
engine::Task<> UICtrlDragonNestWheel::ShowTotal(int total, engine::CancelToken shown) {
  constexpr float kFallTime = 1.3f;
  co_await uiview->ProgressBar->SetValueByTweenAsync(float(total), false);
  DragonSlotInfo* slot = Slot();
  if (!slot || !slot->Boss()) co_return;
  std::vector<std::pair<rewards::PrizeBox*, rewards::RewardList>> gifts;
  // A stage counts only if the bar has reached it, as the slot may know of later points already.
  // At a total of 300, a stage at 300 is claimed and one at 301 waits. All are claimed before a
  // box opens, so the count below includes them.
  for (const int stage : slot->GetCanClaimStages()) {
    if (slot->Boss()->StageScore[size_t(stage)] > total) continue;
    rewards::PrizeBox* box = uiview->ProgressStageRewardItems[size_t(stage)].Get();
    gifts.emplace_back(box, Nest().ClaimStage(*slot, stage));
  }
  ReportTurn();
  if (gifts.empty()) co_return;
  const int lost = slot->GetStageRewards.Count();
  if (m_boss) m_boss->LoseStage(lost);
  ShowSpinBtn();
  // While the boss has stages left, the boxes open on their own and the wheel can go on. After the
  // last one they open one by one, and the window closes when the player has seen them.
  if (lost < DragonNestBoss::Stages) {
    for (auto& [box, gift] : gifts) box->OpenWith(std::move(gift), shown).Start();
    co_return;
  }
  co_await engine::Seconds(kFallTime);
  for (auto& [box, gift] : gifts) co_await box->OpenWith(std::move(gift), shown);
  if (ui::CommonGuideHelper::IsOn(*View())) ui::CommonGuideHelper::OnTargetIsGone();
  OnClickClose();
}

// What the partner has done since the bar moved last; and a gift that nobody has seen yet.
void UICtrlDragonNestWheel::CatchUp() {
  DragonSlotInfo* slot = Slot();
  if (!slot) return;
  const int total = slot->GetTotalScore(), added = total - slot->LastTotalScore;
  // Moved up before the hit is shown, so that another event during the flight counts only what is
  // newer. From 500 to 560 the partner's ball brings 60.
  slot->LastTotalScore = total;
  if (added > 0) {
    Hit({.points = added, .total = total, .friends = slot->GetInviteScore(), .isMine = false}, Alive())
        .Start();
  } else {
    // Nothing was added, but a stage reached earlier may still be unclaimed, and ShowTotal finds
    // it.
    ShowTotal(total, Alive()).Start();
  }
}

// Friends fight at the same time, and want to see each other hit.
engine::Task<> UICtrlDragonNestWheel::LookOn(engine::CancelToken shown) {
  constexpr float kRefresh = 10;
  for (;;) {
    // The loop has no end of its own; the token given to this wait stops it. For a robot nothing
    // is asked.
    co_await engine::Seconds(kRefresh, shown);
    if (const DragonSlotInfo* slot = Slot(); slot && !slot->IsRobot())
      M3DragonMgr::Instance().GetAllGroupsRequest();
  }
}

void UICtrlDragonNestWheel::OnPartners() {
  const DragonSlotInfo* slot = Slot();
  // Points that come during a turn or the opening aren't marked as seen here, so a later call can
  // still find the difference.
  if (slot && !m_isSpinning && !IsOpening() && slot->GetTotalScore() > slot->LastTotalScore) CatchUp();
}

// ---------------------------------------------------------------- buttons

void UICtrlDragonNestWheel::ShowSpinType() {
  m_type = Nest().SpinType();
  m_freeSpins = NestData().RemainFreeCount;
  // Free and strike turns use the last turn's multiplier, at least 1, and the player can't change
  // it. In normal play his choice stays, unless the tokens no longer cover it.
  if (m_type != Normal) {
    m_multiplier = std::max(1, NestData().LastSpinMultiNum.Get());
  } else if (NestData().CoinNum < m_multiplier) {
    m_multiplier = MultiplierUpTo(NestData().CoinNum);
  }
  ShowSpinBtn();
  ShowMultiplier();
}

void UICtrlDragonNestWheel::ShowSpinBtn() {
  // During the last free turn the count is 0 already while m_type is still Free, so the button
  // shows its normal face.
  const auto type = m_type == Free && m_freeSpins < 1 ? Normal : m_type;
  uiview->GreenSpinBtnBgObj.SetActive(type == Normal && !m_isAuto);
  uiview->YellowSpinBtnBgObj.SetActive(type == Normal && m_isAuto);
  uiview->FreeSpinBtnBgObj.SetActive(type == Free);
  uiview->StrikeSpinBtnBgObj.SetActive(type == Strike);
  uiview->FreeSpinCountText->SetString(std::to_string(m_freeSpins));
  uiview->CoinNumText->SetString(GetNumberString(NestData().CoinNum));
  uiview->CoinNumParent.SetActive(type == Normal);
  uiview->SpecialText.SetActive(type != Normal);
}

void UICtrlDragonNestWheel::ShowMultiplier() {
  constexpr int kHighest = DragonNestWheel::Multipliers.back();
  uiview->MultiChangeCountText->SetString("x" + std::to_string(m_multiplier));
  // At multiplier 1 the button keeps its colour even without tokens, since there is nothing lower
  // to choose.
  const bool isGray = m_type != Normal || (m_multiplier > 1 && NestData().CoinNum < m_multiplier);
  uiview->GrayMultiBtnBgObj.SetActive(isGray);
  uiview->PurpleMultiBtnBgObj.SetActive(!isGray && m_multiplier == kHighest);
  uiview->BlueMultiBtnBgObj.SetActive(!isGray && m_multiplier < kHighest);
  uiview->NormalWheelBgObj.SetActive(m_type != Strike);
  uiview->StrikeWheelBgObj.SetActive(m_type == Strike);
  for (size_t i = 0; i < uiview->InfoContents.size(); ++i)
    uiview->InfoContents[i]->RefreshScore(int(i) + 1, m_type == Strike, m_multiplier);
}

void UICtrlDragonNestWheel::OnClickMultiChangeBtn() {
  if (m_isSpinning || m_type != Normal) return Toast(MultiplierIsFixed);
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  constexpr auto& kAll = DragonNestWheel::Multipliers;
  // Finds the first multiplier above the present one, which needs a rising list, and begins again
  // at the front after the highest. One that is too dear can be chosen; the toast below only tells
  // him so.
  const auto next = std::ranges::upper_bound(kAll, m_multiplier);
  m_multiplier = next == kAll.end() ? kAll.front() : *next;
  ShowMultiplier();
  if (NestData().CoinNum < m_multiplier) Toast(NestData().CoinNum > 0 ? TooFewTokens : NoTokens);
}

void UICtrlDragonNestWheel::ShowBoxes() {
  constexpr int kFirstTip = 23083;
  constexpr const char* kLooks[] = {"gift_blue", "gift_purple", "gold"};
  // Needs a slot with a boss, which OnShow has made sure of. There are three looks, so the list of
  // boxes must not be longer than that.
  const DragonSlotInfo& slot = *Slot();
  for (int stage = 0; stage < int(uiview->ProgressStageRewardItems.size()); ++stage) {
    const bool isOpen = slot.GetStageRewards.Contains(stage);
    // Worked out when the tip is asked for, as the score rises while the window is open. With a
    // stage at 500 and a total of 420 it says 80, and once the stage is passed 0.
    const auto tip = [this, stage]() -> std::string {
      const DragonSlotInfo* now = Slot();
      if (!now || !now->Boss()) return {};
      const int left = now->Boss()->StageScore[size_t(stage)] - now->GetTotalScore();
      return engine::FormatText(GetStr(kFirstTip + stage), std::max(0, left), now->GetPlayerData().user_name);
    };
    rewards::PrizeBox& box = *uiview->ProgressStageRewardItems[size_t(stage)];
    auto& place = engine::RectTransform::Ensure(box.GetNode());
    const float x = uiview->ProgressBar->PlaceOf(float(slot.Boss()->StageScore[size_t(stage)]));
    // Only x follows the stage's score along the bar; the height stays as it was laid out.
    place.SetAnchoredPosition({x, place.GetAnchoredPosition().y});
    box.Set({.bundleId = slot.Boss()->StageReward[size_t(stage)],
             .look = kLooks[stage],
             .state = isOpen ? rewards::PrizeBoxState::Open : rewards::PrizeBoxState::Shut,
             .says = tip});
  }
}

// ---------------------------------------------------------------- held down, it turns by itself

void UICtrlDragonNestWheel::CheckHold() {
  // The first 0.2 seconds count as a tap. The ring appears 0.4 seconds after the press, already a
  // quarter full (0.2 of 0.8), and auto mode begins after one second.
  constexpr float kBefore = 0.2f, kRing = 0.2f, kAuto = 0.8f;
  if (!m_isPressed || m_isAuto) return;
  m_pressTime += engine::Time::StepLength();
  const float held = m_pressTime - kBefore;
  uiview->AutoProgressEffectImage.SetActive(held >= kRing);
  uiview->AutoProgressEffectImage->fillAmount = held / kAuto;
  if (held < kAuto) return;
  m_isPressed = false;
  SetAuto(true);
  GuideStopAuto(Alive()).Start();
  // The press has already started a turn. If it still runs, Turn goes on by itself when it sees
  // m_isAuto; only if it is over is a new one needed here.
  if (!m_isSpinning) TrySpin();
}

void UICtrlDragonNestWheel::SetAuto(bool isAuto) {
  // Set first, because ShowSpinBtn chooses the green or yellow button by it.
  m_isAuto = isAuto;
  uiview->AutoProgressEffectImage.SetActive(false);
  uiview->WheelRootTransform->SetSpeed(Speed());
  ShowSpinBtn();
}

}  // namespace events
