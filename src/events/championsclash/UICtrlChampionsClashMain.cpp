/*
 * Draws the bracket page from what Clash() knows, keeping for itself just the player items, a
 * score timer and a flag for the win animation. OnShow and a change to WinActivity both go through
 * RefreshStageInfo, which redraws stage name, positions and clock; a change to another state
 * closes the page. When the opening animation ends, either the win animation starts, which leads
 * to the claim of the final reward and to closing, or the guide gets its turn. Tick keeps scores
 * and clock up to date in between.
 */
#include "events/championsclash/UICtrlChampionsClashMain.h"

#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "engine/base/Format.h"
#include "engine/loop/Time.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "events/championsclash/ChampionsClashWindows.h"
#include "home/HomepageManager.h"
#include "rewards/ui/RewardTips.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace events {

using enum ui::UIPopDefinitionEnum;
using ui::EArrowDirection;

namespace {

constexpr int kStalledPlayer = 23809, kPlayerGuide = 23788, kFinalGuide = 23789;
constexpr int kWinAudio = 823;
constexpr float kOverUpperHeads = 400;   // where a lesson hides neither the cup nor whom it speaks of
constexpr float kWhereSelfPlays = 1.3f;  // how much larger he stands there
constexpr float kScoresEvery = 5;        // seconds

// The step is captured by copy, because EndAct runs after this call has returned.
ui::OneStepCommonGuideData GuideStep(ui::EnGuideType type, int text, ChampionsClashGuideStep step) {
  return {.Type = type,
          .ContentTxt = config::GameTable::GetStr(text),
          .GuideStyle = ui::EnGuideStyle::Disable,
          .FullScreenSkip = true,
          .ShowContinue = true,
          .ShowContinueDelayTime = 1,
          .EndAct = [step] { Clash().OnFinishGuide(step); }};
}

}  // namespace

void OpenChampionsClashMain(bool isAfterWin) {
  if (UICtrlChampionsClashMain::UICtrl()) return;
  ui::AutoPopConfig page = ui::AutoPopUIManager::CreateConfig<UICtrlChampionsClashMain>(
      isAfterWin ? CHAMPIONS_CLASH_MAIN_SETTLE : CHAMPIONS_CLASH_MAIN);
  page.MayWait = false;  // a round has led to it, or the eight
  ui::AutoPopUIManager::Instance().OpenUI(std::move(page));
}

void UICtrlChampionsClashMain::RegisterEvent() {
  AddUIClickEvent(uiview->playBtn, [this] { OnClickPlay(); });
  AddUIClickEvent(uiview->infoBtn, [] { UICtrlChampionsClashInstruction::OpenUI(); });
  AddUIClickEvent(uiview->rewardBtn, [this] { ShowReward(); });
  AddEvent(event::OnChampionsClashStateChanged, ui::On<&UICtrlChampionsClashMain::OnStateChanged>(this));
}

void UICtrlChampionsClashMain::OnShow() {
  RefreshStageInfo();
  Clash().OnMainWindowShown();
}

void UICtrlChampionsClashMain::RefreshStageInfo() {
  // Without a joined run there is no bracket to read, so the page is left as it is.
  if (!Clash().IsJoined()) return;
  uiview->stageText->SetString(Clash().GetStageName(Clash().CurStage()));
  for (int position = 1; position <= int(uiview->playerPositions.size()); ++position) RefreshPlayer(position);
  RefreshClock();
}

void UICtrlChampionsClashMain::RefreshClock() {
  const double remain = Clash().LogicChampionRemainTime();
  InitCommonClock(uiview->ClockRootTransform.Get(), remain, "CommonActivityClock");
  // Comes after InitCommonClock, so that a held clock ends up with this text. Tick calls the
  // method again, which lets the clock go once it is no longer held.
  if (Clash().IsClockHeld()) SetCommonClockText(core::TimeUtils::GetFormatCountDownStr(remain));
}

// How a round went is told on a page of its own; the cup is won here.
void UICtrlChampionsClashMain::OnStateChanged() {
  if (Clash().GetCurState() != ChampionsClashState::WinActivity) return Destroy();
  RefreshStageInfo();
  // During the opening the animation is left to OnOpenAnimationEnd, which calls TryPlayWinAnim
  // itself.
  if (!IsOpening()) TryPlayWinAnim();
}

// ---------------------------------------------------------------- players

void UICtrlChampionsClashMain::RefreshPlayer(int position) {
  const ChampionsClashPlayer player = Clash().GetPlayerAt(position);
  // The map makes a null entry for a position asked for the first time, and an emptied position
  // keeps one, hence the tests for null here and in Tick.
  auto& item = m_players[position];
  if (!player) {
    if (item) item->Recycle();
    item = nullptr;
    return;
  }
  // An item is made once and used again by later refreshes, so its tap handler isn't added twice.
  // The handler keeps the position, not the player, who may change.
  if (!item) {
    engine::Node& slot = uiview->playerPositions[size_t(position) - 1]->GetNode();
    item = ui::GUIManager::Instance().AddUIItem<UIItemChampionsClashPlayer>(&slot);
    if (!item) return;
    AddUIClickEvent(item->TapBtn, [this, position] { OnClickPlayer(position); });
  }
  const int stage = Clash().GetStage(position);
  // Highlight, lock and size belong to the current stage. With CurStage() at 2, a card of stage 1
  // stays plain and at scale 1, even the player's own.
  const bool isNow = stage == Clash().CurStage();
  item->SetPlayer(player, {.stage = stage,
                           .isBroken = player.IsLose(stage),
                           .isHighlighted = isNow && (player.IsSelf() || player.IsOpponent(stage)),
                           .isLocked = isNow && player.IsStall()});
  item->GetNode().SetLocalScale(isNow && player.IsSelf() ? kWhereSelfPlays : 1);
}

void UICtrlChampionsClashMain::Tick() {
  if ((m_scoreTimer += engine::Time::StepLength()) < kScoresEvery) return;
  m_scoreTimer = 0;
  if (Clash().IsJoined()) RefreshClock();  // it may have begun to run
  for (const auto& [position, item] : m_players) {
    if (item) item->RefreshScore();
  }
}

void UICtrlChampionsClashMain::OnClickPlayer(int position) {
  const ChampionsClashPlayer player = Clash().GetPlayerAt(position);
  if (!player.IsStall() || Clash().GetStage(position) != Clash().CurStage()) return;
  const std::string text =
      engine::FormatText(config::GameTable::GetStr(kStalledPlayer), player.Looks().user_name);
  // Positions 5 to 8 get the arrow Up; 4 and 9 already get Down.
  const bool isInTopRow = position > 4 && position <= 8;
  ui::UICtrlCommonTips::ShowDescriptionTips(text, uiview->playerPositions[size_t(position) - 1].Get(),
                                            isInTopRow ? EArrowDirection::Up : EArrowDirection::Down);
}

void UICtrlChampionsClashMain::ShowReward() {
  rewards::ShowBundleTips(Clash().FinalRewardId, uiview->rewardBtn->GetNode(), EArrowDirection::Down);
}

// ---------------------------------------------------------------- the cup

void UICtrlChampionsClashMain::OnOpenAnimationEnd() {
  if (!TryPlayWinAnim()) TryStartGuide();
}

void UICtrlChampionsClashMain::OnClickClose() {
  // The final reward is claimed when the win animation ends, so the page has to stay until then.
  if (!m_isPlayingWinAnim && !ui::CommonGuideHelper::IsOn(*uiview)) Destroy();
}

void UICtrlChampionsClashMain::OnClickPlay() {
  if (m_isPlayingWinAnim || ui::CommonGuideHelper::IsOn(*uiview)) return;
  Answer([] { home::HomepageManager::Instance().ClickLevelBtn(); });
}

// Tells whether the animation is playing, not whether this call began it: a second call during it
// returns true and starts neither sound nor animation again.
bool UICtrlChampionsClashMain::TryPlayWinAnim() {
  if (m_isPlayingWinAnim || Clash().GetCurState() != ChampionsClashState::WinActivity)
    return m_isPlayingWinAnim;
  // Set before the animation starts, since its callback clears the flag; the other way round, a
  // callback that came at once would leave it set.
  m_isPlayingWinAnim = true;
  app::AudiosManager::Instance().PlayOneShot(kWinAudio);
  PlayRootAnimation("ui_anim_ChampionsClashMain_win", [this] {
    m_isPlayingWinAnim = false;
    Clash().ClaimFinalReward();
    Destroy();
  });
  return true;
}

void UICtrlChampionsClashMain::TryStartGuide() {
  using enum ChampionsClashGuideStep;
  // GuideFinalStage stands for the whole lesson: once that is done nothing starts, even if
  // GuidePlayer is still open.
  if (!Clash().NeedGuide(GuideFinalStage)) return;
  ui::CommonGuideGroupData steps;
  if (Clash().NeedGuide(GuidePlayer)) {
    auto step = GuideStep(ui::EnGuideType::enChampionsClashPlayer, kPlayerGuide, GuidePlayer);
    // Positions 1 and 2 must have their items by now; RefreshStageInfo makes them.
    step.ResponseArea = m_players[1]->Card.Get();
    step.AppendStencilArea = {m_players[2]->Card.Get()};
    step.DialogYPos = kOverUpperHeads;
    steps.AddGuideData(std::move(step));
  }
  auto cup = GuideStep(ui::EnGuideType::enChampionsClashFinalStage, kFinalGuide, GuideFinalStage);
  cup.ResponseArea = uiview->midBg.Get();
  steps.AddGuideData(std::move(cup));
  ui::CommonGuideHelper::StartGuide(std::move(steps));
}

}  // namespace events
