/*
 * Leads the player into a run, shows how a stage ended, and keeps the home icon in step with both.
 * The invitation joins through Clash(), shows a gift if there is one, then the page of eight, and
 * the end of that page opens the main page. The icon leads to the invitation before joining and to
 * the main page afterwards. Most pages ask Clash() afresh whenever they draw, but the stage result
 * takes its players from the data handed to it, which therefore has to be complete when the page
 * is queued.
 */
#include "events/championsclash/ChampionsClashWindows.h"

#include "activities/LeavesWithItsEvent.h"
#include "activities/race/RaceHost.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "events/championsclash/UICtrlChampionsClashMain.h"
#include "player/UserEvents.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using ui::AutoPopConfig;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

constexpr int kJoinGiftTitle = 23832, kJoinGift = 913930;
constexpr int kLookingForOpponents = 23803, kOpponentsFound = 23804;
constexpr int kStageWon = 913931, kStageLost = 913932;
constexpr int kAppearAudio = 819;

void HearAndFeel(int audio, app::VibrateScene scene) {
  app::AudiosManager::Instance().PlayOneShot(audio);
  app::VibrateManager::Instance().TriggerVibrate(scene);
}

// Gives null for a missing root or an empty player. Callers store that null too, so a place in
// their list keeps its meaning, and they test an entry before using it.
UIItemChampionsClashPlayer* AddPlayer(engine::Node* root, const ChampionsClashPlayer& player,
                                      UIItemChampionsClashPlayer::Look look) {
  if (!root || !player) return nullptr;
  auto* item = ui::GUIManager::Instance().AddUIItem<UIItemChampionsClashPlayer>(root);
  if (item) item->SetPlayer(player, look);
  return item;
}

}  // namespace

// ---------------------------------------------------------------- the invitation

void OpenChampionsClashStart(const char* pageFrom) {
  AutoPopConfig pop =
      AutoPopUIManager::CreateConfig<UICtrlChampionsClashStart>(CHAMPIONS_CLASH_START, {pageFrom});
  // The source is compared as text here and only the answer is kept. Clash() is asked when the
  // condition runs, so a player who has joined in the meantime no longer gets an invitation that
  // came by itself, while a tap on the icon still opens it.
  pop.Condition = [isTapped = std::string_view(pageFrom) == "icon"] {
    return Clash().IsActivityOpenByTime() && (isTapped || !Clash().IsJoined());
  };
  AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

void UICtrlChampionsClashStart::RegisterEvent() {
  AddUIClickEvent(uiview->infoBtn, [] { UICtrlChampionsClashInstruction::OpenUI(); });
  AddUIClickEvent(uiview->startBtn, [this] { OnStart(); });
  // Going on skips JoinActivity, so no gift is looked for.
  AddUIClickEvent(uiview->continueBtn, [this] { Answer([] { OpenMatch(); }); });
  AddEvent(event::OnChampionsClashStateChanged, ui::On<&UICtrlChampionsClashStart::Refresh>(this));
  AddEvent(player::event::OnAppTimeUpdateSuccess, ui::On<&UICtrlChampionsClashStart::Refresh>(this));
}

void UICtrlChampionsClashStart::OnShow() {
  Refresh();
  Clash().OnStartWindowShown(m_data.pageFrom);
}

// Runs on show and again on both events registered above, so everything in it has to bear
// repeating.
void UICtrlChampionsClashStart::Refresh() {
  const bool isJoined = Clash().IsJoined();
  uiview->startBtn.SetActive(!isJoined);
  uiview->continueBtn.SetActive(isJoined);
  uiview->freeLifeObj.SetActive(!Clash().IsFreeLifeSend());
  constexpr double kAtOnce = 0.01;
  // The clock of the previous call is released before another one is made.
  ReleaseCommonClock();
  // The clock is given at least 0.01 seconds. An event that ended 3 seconds ago would give -3 and
  // gets 0.01 instead, so the clock runs out almost at once.
  InitCommonClock(uiview->ClockRootTransform.Get(), std::max(Clash().RemainTime(), kAtOnce),
                  "CommonActivityClock", LeavesWithItsEvent(*this));
}

// The gift for the first time is taken before the others are seen.
void UICtrlChampionsClashStart::OnStart() {
  if (!MayBeginOrSays()) return;
  // The callback captures nothing of this window and so doesn't depend on it being there when it
  // runs.
  Answer([] {
    int rewardId = 0;
    // JoinActivity fills rewardId by reference. False ends it here with no further page, true with
    // 0 goes straight to the eight, and any other id shows the gift first.
    if (!Clash().JoinActivity(rewardId)) return;
    if (rewardId == 0) return OpenMatch();
    const auto& parked = rewards::DelayRewardManager::Instance();
    rewards::UICtrlCommonReward::OpenUI(
        {.RewardDataList = parked.WaitingFrom(core::CommonSourceAlias::ChampionsClash),
         .RewardId = rewardId,
         .TitleStrId = kJoinGiftTitle,
         .ContentStrId = kJoinGift},
        [] { OpenMatch(); });
  });
}

// Static, so the callbacks that lead here needn't hold the window.
void UICtrlChampionsClashStart::OpenMatch() {
  AutoPopConfig eight = AutoPopUIManager::CreateConfig<UICtrlChampionsClashMatch>(CHAMPIONS_CLASH_MATCH);
  eight.MayWait = false;  // the gift for joining may lie between
  AutoPopUIManager::Instance().OpenUI(std::move(eight));
}

// ---------------------------------------------------------------- the eight

void UICtrlChampionsClashMatch::OnShow() {
  constexpr float kFirst = 0.15f, kBetween = 0.17f;  // seconds, as in its clip
  uiview->matchText->SetString(config::GameTable::GetStr(kLookingForOpponents));
  for (size_t i = 0; i < uiview->playerRootList.size(); ++i) {
    // Places count from 1 while the list counts from 0. An empty place still gets its null entry.
    m_players.emplace_back(
        AddPlayer(uiview->playerRootList[i].Get(), Clash().GetPlayerAt(int(i) + 1), {.stage = 1}));
    // The beats are spread evenly over the places: the first at 0.15 s, the second at 0.32 s, and
    // an eighth at 0.15 + 7 * 0.17 = 1.34 s.
    RegisterTimer(kFirst + kBetween * float(i),
                  [] { HearAndFeel(kAppearAudio, app::VibrateScene::ChampionsClashAvatarJump); });
  }
}

void UICtrlChampionsClashMatch::OnOpenAnimationEnd() {
  constexpr float kReadable = 0.8f;
  uiview->matchText->SetString(config::GameTable::GetStr(kOpponentsFound));
  RegisterTimer(kReadable, [this] { Destroy(); });
}

// Asks again whether he is joined, since the run may have changed while the page was open.
void UICtrlChampionsClashMatch::OnEnd() {
  if (Clash().IsJoined()) OpenChampionsClashMain(false);
}

// ---------------------------------------------------------------- a stage has ended

// Only the last one is shown.
void OpenChampionsClashStageSettle(ChampionsClashStageResult result, std::function<void()> onClose) {
  AutoPopUIManager::Instance().CancelUI(CHAMPIONS_CLASH_STAGE_FINISHED);
  AutoPopConfig pop = AutoPopUIManager::CreateConfig<UICtrlChampionsClashStageSettle>(
      CHAMPIONS_CLASH_STAGE_FINISHED, std::move(result));
  pop.CompleteCallback = std::move(onClose);
  pop.MayWait = false;  // the next one runs already
  AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

// The clips are named after the one who loses, so a won stage plays the one for the other.
std::string_view UICtrlChampionsClashStageSettle::OpenClip() const {
  return m_data.self.IsWin(m_data.stage) ? "ui_anim_ChampionsClashStageSettle_other_lose"
                                         : "ui_anim_ChampionsClashStageSettle_self_lose";
}

void UICtrlChampionsClashStageSettle::OnShow() {
  constexpr float kHit = 1, kNextComes = 1.95f;  // seconds, as in its clips
  const bool isWin = m_data.self.IsWin(m_data.stage);
  uiview->oldStageText->SetString(Clash().GetStageName(m_data.stage));
  uiview->resultText->SetString(config::GameTable::GetStr(isWin ? kStageWon : kStageLost));
  const UIItemChampionsClashPlayer::Look look{.stage = m_data.stage, .isHighlighted = true};
  // The order is fixed: 0 is the player, 1 the opponent of this stage, 2 the next one. Break and
  // ShowNext pick by these numbers, so a missing item must leave a null and not a gap.
  m_players.emplace_back(AddPlayer(uiview->selfRoot.Get(), m_data.self, look));
  m_players.emplace_back(AddPlayer(uiview->otherOldRoot.Get(), m_data.other, look));
  m_players.emplace_back(
      AddPlayer(uiview->otherNewRoot.Get(), m_data.next, {.stage = m_data.stage + 1, .isHighlighted = true}));
  (isWin ? uiview->selfRoot : uiview->otherOldRoot)->SetAsLastSibling();
  // Break wants to know whether the player himself is the loser, hence the negation.
  RegisterTimer(kHit, [this, isWin] { Break(!isWin); });
  // Stays hidden until ShowNext. With no next opponent that timer isn't set, and the text never
  // comes.
  uiview->newStageText.SetActive(false);
  if (m_data.next) RegisterTimer(kNextComes, [this] { ShowNext(); });
}

void UICtrlChampionsClashStageSettle::ShowNext() {
  constexpr int kNext = 913933;
  uiview->newStageText.SetActive(true);
  uiview->newStageText->SetString(engine::FormatText(config::GameTable::GetStr(kNext),
                                                     Clash().GetStageName(m_data.stage + 1),
                                                     m_data.next.Looks().user_name));
  if (m_players[0])  // he begins anew there
    m_players[0]->SetPlayer(m_data.self, {.stage = m_data.stage + 1, .isHighlighted = true});
  HearAndFeel(kNextPlayerAudio, app::VibrateScene::ChampionsClashNewOpponent);
}

// Draws the loser again in the same place with the broken look. Without an item there is neither
// sound nor vibration.
void UICtrlChampionsClashStageSettle::Break(bool isSelf) {
  const auto& loser = m_players[isSelf ? 0 : 1];
  if (!loser) return;
  loser->SetPlayer(isSelf ? m_data.self : m_data.other, {.stage = m_data.stage, .isBroken = true});
  HearAndFeel(kBeatenAudio, app::VibrateScene::ChampionsClashDefeat);
}

void UICtrlChampionsClashFinalReward::OnShow() {
  WinnerReward::OnShow();
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::ChampionsClashFinalReward);
}

// ---------------------------------------------------------------- what it is about

void UICtrlChampionsClashInstruction::RegisterEvent() {
  AddUIClickEvent(uiview->scoresBtn, [this] { ShowScores(true); });
  AddUIClickEvent(uiview->rulesBtn, [this] { ShowScores(false); });
}

// One flag drives both halves in opposite ways, so exactly one of them is visible. The window
// opens with the rules.
void UICtrlChampionsClashInstruction::ShowScores(bool isShown) {
  uiview->rules.SetActive(!isShown);
  uiview->scores.SetActive(isShown);
}

// ---------------------------------------------------------------- its icon

void UICtrlIconChampionsClash::OnInit() {
  AddEvent(event::OnChampionsClashStateChanged, ui::On<&UICtrlIconChampionsClash::SpanTick>(this));
}

// Also called when the state of the event changes, so the icon needn't wait for its next tick.
void UICtrlIconChampionsClash::SpanTick() {
  // Once the icon has no reason to be there it removes itself and leaves before touching its view.
  if (!Clash().CheckIconActive()) return DynamicDestroy();
  const ChampionsClashState state = Clash().GetCurState();
  // Exactly one of the three parts is on: the start board while idle, the reward when the run is
  // won, and the time pill in every other state.
  uiview->StartBoard_obj.SetActive(state == ChampionsClashState::Idle);
  uiview->RewardOpenRoot_obj.SetActive(state == ChampionsClashState::WinActivity);
  uiview->TimePill.SetActive(state != ChampionsClashState::Idle && state != ChampionsClashState::WinActivity);
  ShowCountDown(Clash().LogicChampionRemainTime());
  ShowRedPoint(Clash().RedPointCount());
}

void UICtrlIconChampionsClash::OnClickBtn() {
  // MayBeginOrSays isn't asked on this way, because the invitation asks it when the start button
  // is tapped.
  if (!Clash().IsJoined()) return OpenChampionsClashStart("icon");
  if (MayBeginOrSays()) OpenChampionsClashMain(false);
}

}  // namespace events
