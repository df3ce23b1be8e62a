/*
 * Draws the pages of a round: the gate that shuts and opens, the cups that fly to the home page,
 * the contest with its ranked list and gift bar, the list of gifts, and the result of an ended
 * round. The pages read InfiniteLevelsManager and the kept progress data, which holds both the
 * present state and the one the player saw last. The contest first draws the state seen last,
 * starts to play the difference when its opening clip ends, and then marks the present state as
 * seen. Rewards go to the reward popup as the contest or the result page ends.
 */
#include "level/infinite/InfiniteLevelWindows.h"

#include <algorithm>

#include "activities/race/RaceHost.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "boosters/buffs/GainFactor.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "core/utils/Screen.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/motion/Tween.h"
#include "home/UICtrlHomepage.h"
#include "home/UICtrlTab.h"
#include "level/infinite/InfiniteLevelBg.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "player/User.h"
#include "rewards/ui/RewardTips.h"
#include "rewards/ui/RewardWindows.h"
#include "social/OwnUserId.h"
#include "ui/core/UIEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/RulesGuide.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace level {

using engine::RectTransform;
using rewards::PrizeBox;

namespace {

InfiniteLevelsManager& Levels() { return InfiniteLevelsManager::Instance(); }
InfiniteLevelProgressData& Kept() { return InfiniteLevelProgressData::Instance(); }

constexpr int kFinestCup = 3;

// The stage is held within 1 to 3, so a caller may ask for the cup after the last: stage 4 still
// shows cup 3.
void ShowCup(const engine::Ref<engine::Image>& image, int stage) {
  core::Utils::SetSprite(image, engine::Format("ui_infinite_cup_{}", std::clamp(stage, 1, kFinestCup)));
}

void ReportPlaces() {
  Levels().Report("InfiniteLevel_RankShow",
                  {"event_loop", "group", "stage_number", "badge_number", "rank", "player_count",
                   "robot_count", "first_rank", "server_event_loop"});
}

}  // namespace

void ShowInfiniteLevelRewards(rewards::RewardList rewards) {
  constexpr int kTitle = 23773;
  if (rewards.empty()) return;
  ui::AutoPopUIManager::Instance().OpenUI<rewards::UICtrlCommonReward>(
      ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_PROGRESS_REWARD,
      {.RewardDataList = std::move(rewards), .TitleStrId = kTitle});
}

// ---------------------------------------------------------------- a round begins, or is waited for

void UICtrlInfiniteLevelBegin::RegisterEvent() {
  AddEvent(ui::event::OnScreenResolutionChanged, engine::On<&UICtrlInfiniteLevelBegin::FitToScreen>(this));
}

// Stretches the gate by the ratio of the canvas height to the standard one, so a canvas 1.2 times
// as high gives a scale of 1.2. It runs at each showing and again whenever the resolution changes.
void UICtrlInfiniteLevelBegin::FitToScreen() {
  const core::Utils::ScreenAdapterInfoStruct& screen = core::Utils::ScreenAdapter;
  uiview->GateTrans->GetNode().SetLocalScale(screen.CanvasHeight / screen.StandardHeight);
}

void UICtrlInfiniteLevelBegin::OnShow() {
  constexpr int kShutsSound = 818;
  // OpenGate works once per showing, so its flag has to be cleared here.
  m_isGateOpening = false;
  FitToScreen();
  uiview->InfoRoot_obj.SetActive(false);
  app::AudiosManager::Instance().PlayOneShot(kShutsSound);
  Levels().Report("InfiniteLevel_EnterShow", {"infiniteLevel_enter_page_from", "event_loop", "group",
                                              "first_rank", "server_event_loop"});
}

// The opening clip of this page is the gate shutting, so home is covered by now. An upgrade opens
// the gate at once and leaves the info hidden; a beginning shows the info and waits for the
// player.
void UICtrlInfiniteLevelBegin::OnOpenAnimationEnd() {
  if (m_data == InfiniteLevelGate::Upgrade) return OpenGate();
  uiview->InfoRoot_obj.SetActive(true);
}

void UICtrlInfiniteLevelBegin::OnClickClose() {
  // Taps count only for a beginning, since the gate of an upgrade opens without them.
  if (m_data == InfiniteLevelGate::Begin) OpenGate();
}

void UICtrlInfiniteLevelBegin::OpenGate() {
  constexpr int kOpensSound = 817;
  // The exchange hands back the former value, so a second call while the gate is already opening
  // ends here, with no second report, sound or clip.
  if (std::exchange(m_isGateOpening, true)) return;
  Levels().Report("InfiniteLevel_EnterClick", {"event_loop", "group", "first_rank", "server_event_loop"});
  // The look is changed before the opening clip starts, while the gate still hides what lies
  // behind it.
  InfiniteLevelBg::RefreshTheme();
  app::AudiosManager::Instance().PlayOneShot(kOpensSound);
  PlayRootAnimation("ui_anim_lnfiniteLevelStart_open", [this] { Destroy(); });
}

void UICtrlInfiniteLevelBegin::OnEnd() {
  // Marked as seen before the event goes out, so whoever listens to it runs after the change. This
  // happens for both kinds of gate.
  Levels().SetBeginSeen();
  core::EventDispatcher::Notify(event::OnInfiniteLevelBtnGuide);
}

void UICtrlInfiniteLevelSave::OnShow() {
  InitCommonClock(uiview->ClockRoot.Get(), InfiniteLevelsManager::GetNextInfiniteLevelRemainTime(),
                  "CommonActivityClock");
}

// ---------------------------------------------------------------- cups

void UICtrlInfiniteLevelAnim::OnShow() {
  uiview->Count_txt->SetString("+" + std::to_string(m_data.cups));
  boosters::TellFactor(*uiview->Count_txt, m_data.cups,
                       boosters::LastFactor(InfiniteLevelsManager::Instance()));
  // There are only so many cup images. If more cups were won than there are items, all items show
  // and the text alone tells the full number.
  for (int i = 0; i < int(uiview->Items.size()); ++i) uiview->Items[size_t(i)]->SetActive(i < m_data.cups);
  FlyCups(Alive()).Start();
}

// The cups start one after the other, 0.1 s apart, and each flies for 0.5 s. With three cups they
// start at 0.6, 0.7 and 0.8 s, the last lands at about 1.3 s, and the page ends at about 1.4 s.
// Without a home page nothing flies, but the end is still announced and the page still closes.
engine::Task<> UICtrlInfiniteLevelAnim::FlyCups(engine::CancelToken) {
  constexpr float kSeen = 0.6f, kBetween = 0.1f, kFlight = 0.5f;
  constexpr int kCupSound = 214;
  co_await engine::Seconds(kSeen);
  const home::UICtrlHomepage* page = home::UICtrlTab::HomePageCtrl();
  const int count = std::min(m_data.cups, int(uiview->Items.size()));
  for (int i = 0; page && i < count; ++i) {
    engine::Node* cup = uiview->Items[size_t(i)].Get();
    const engine::Vec3 from = cup->Position(), to = page->InfiniteLevelButton()->Position();
    engine::TweenScale(cup, 0.5f, kFlight);
    // The middle point lies a fifth of the way across and half of the way up, which bends the
    // path: from (0, 0) to (100, 200) it passes (20, 100). InQuad makes the cup start slowly and
    // speed up.
    engine::TweenPathWorld(cup, {from, {from.x + (to.x - from.x) * 0.2f, (from.y + to.y) / 2, 0}, to},
                           kFlight)
        .SetEase(engine::Ease::InQuad)
        .OnComplete([cup] {
          cup->SetActive(false);
          app::AudiosManager::Instance().PlayOneShot(kCupSound);
          core::EventDispatcher::Notify(event::OnInfiniteBtnCollectOne);
        });
    co_await engine::Seconds(kBetween);
  }
  // The last cup is still in the air when the loop ends. Destroying the page before this wait
  // would take the cup away in mid-flight.
  co_await engine::Seconds(kFlight);
  core::EventDispatcher::Notify(event::OnInfiniteLevelCollectAnimEnd);
  Destroy();
}

void UICtrlInfiniteLevelUpgrade::OnShow() {
  constexpr int kSound = 213;
  const bool isFinest = Kept().CurStage >= kFinestCup;
  ShowCup(uiview->IconImage, Kept().CurStage);
  uiview->Descriptiontext_1->SetString(isFinest ? 23775 : 23774);
  uiview->Descriptiontext_2->SetString(isFinest ? 23777 : 23776);
  app::AudiosManager::Instance().PlayOneShot(kSound);
}

void UICtrlInfiniteLevelUpgrade::OnClickClose() {
  // The gate follows the page of the new cup, and the theme is refreshed behind it.
  Answer([] { UICtrlInfiniteLevelBegin::OpenUI(InfiniteLevelGate::Upgrade); });
}

// ---------------------------------------------------------------- places

int InfiniteLevelPlaces::OwnIndex() const {
  // The index counts from 0 and is -1 if the player isn't in the list. Unlike At, this needs
  // players to be set.
  const auto own = std::ranges::find(*players, social::OwnUserId(), &InfiniteLevelUserData::user_id);
  return own == players->end() ? -1 : int(own - players->begin());
}

void InfiniteLevelPlaces::ShowIn(ui::RankedList& where) {
  // Set before the copy below is taken, so that each row knows its list and can scroll it. The
  // copy holds pointers only: the players and the list must outlive the rows.
  list = &where;
  where.ShowRanks(
      {.count = int(players->size()), .own = OwnIndex(), .cell = [data = *this](int, engine::Node* root) {
         return UICtrlInfiniteLevelContestItem::OpenChildUI(root, data);
       }});
}

// The player's own row stays at the edge of the list while it lies beyond: it leads there.
void UICtrlInfiniteLevelContestItem::RegisterEvent() {
  // Only the player's own row answers a tap, and only where a list has been set; it then brings
  // itself into view.
  AddUIClickEvent(uiview->SelfBtn_btn, [this] {
    if (!m_data.list || Index != m_data.OwnIndex()) return;
    analytics::Report("QuickPositioning", {{"set_from", "newcontest"}});
    m_data.list->ScrollToIndex(Index);
  });
}

// The row's player comes from Index, but the place shown comes from the argument. During a climb
// the two differ: a row with Index 2 and old index 5 shows the same player at place 6, with the
// prize of place 6.
void UICtrlInfiniteLevelContestItem::ShowPlace(int index) {
  const InfiniteLevelUserData* player = m_data.At(Index);
  if (!player) return;
  const int place = index + 1;
  constexpr int kFirstCupStyle = 30031;  // of names
  // Stages 1 to 3 give styles 30031 to 30033, so stage 2 is 30032.
  const int style =
      kFirstCupStyle + std::clamp(InfiniteLevelsManager::StageOf(player->current_badge), 1, kFinestCup) - 1;
  if (Index == m_data.OwnIndex()) {
    uiview->Row->Show(activities::LooksOfPlayer(), place, style);
  } else {
    uiview->Row->Show(*player, place, style);
  }
  // No prize is shown for an ended round, nor for a player without a single cup, whatever his
  // place.
  const int prize = m_data.isEnded || player->current_badge < 1 ? 0 : InfiniteLevelsManager::PrizeOf(place);
  uiview->Prize->GetNode().SetActive(prize > 0);
  if (prize > 0) uiview->Prize->Set({.bundleId = prize, .look = rewards::PrizeBox::LookOfPlace(place)});
}

void UICtrlInfiniteLevelContestItem::OnRefresh() {
  const InfiniteLevelUserData* player = m_data.At(Index);
  if (!player) return;
  ShowPlace(Index);
  // Cup and number belong to the player and not to his place, so they are set here and not in
  // ShowPlace, which a climb calls again for former places.
  ShowCup(uiview->CupIcon, InfiniteLevelsManager::StageOf(player->current_badge));
  uiview->Row->Number_txt->SetString(core::Utils::GetNumberString(player->current_badge));
}

// ---------------------------------------------------------------- the contest

void UICtrlInfiniteLevelContest::RegisterEvent() {
  AddUIClickEvent(uiview->GiftBtn, [this] {
    // Looked up at the tap, so it is the gift of the step the player is on now. A step without a
    // gift gives 0 and no tip.
    const int bundle = InfiniteLevelsManager::StepOf(Levels().Self().current_badge).reward;
    if (bundle > 0) rewards::ShowBundleTips(bundle, uiview->GiftBtn->GetNode());
  });
  AddUIClickEvent(uiview->ProgressBtn, [] { UICtrlInfiniteLevelReward::OpenUI(); });
  AddUIClickEvent(uiview->InfoBtn, [this] { OnInfo(); });
  AddEvent(event::OnInfiniteLevelRankChange, engine::On<&UICtrlInfiniteLevelContest::ShowGroup>(this));
  AddEvent(event::OnInfiniteLevelCloseRefreshHomepage,
           engine::On<&UICtrlInfiniteLevelContest::Destroy>(this));
}

void UICtrlInfiniteLevelContest::OnInfo() {
  // Once the player has found the rules himself, the guide that points at this button isn't
  // started again.
  Kept().IsInstructionGuide = true;
  ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  UICtrlInfiniteLevelInstruction::OpenUI();
}

void UICtrlInfiniteLevelContest::OnShow() {
  // Everything here is drawn as the player saw it last, with the old cup and the old count.
  // OnOpenAnimationEnd moves it on to the present state.
  ShowCup(uiview->Cup, Kept().OldStage);
  ShowGroup();
  uiview->List->JumpToOwn();
  InitCommonClock(uiview->ClockRoot.Get(), Levels().GetInfiniteLevelRemainTime(), "CommonActivityClock");
  const int seen = Kept().LastScore;
  uiview->Cups_txt->SetString(core::Utils::GetNumberString(seen));
  ShowStep(seen, seen, false);
  ReportPlaces();
  // The gifts are taken as the page opens but shown only in OnEnd, so they have to be kept until
  // then.
  m_won = Levels().TakeProgressRewards();
}

// The others may have won something meanwhile.
void UICtrlInfiniteLevelContest::ShowGroup() {
  // The rows point into m_players, so the group isn't exchanged while they are still climbing.
  if (uiview->List->IsClimbing()) return;
  // A copy, because the manager rebuilds its own list when the stored group changes.
  m_players = Levels().Group();
  uiview->Alone.SetActive(m_players.size() < 2);
  InfiniteLevelPlaces{&m_players}.ShowIn(*uiview->List);
}

// Whom he has overtaken since the last time he passes now, and the cups since then are counted before his eyes.
void UICtrlInfiniteLevelContest::OnOpenAnimationEnd() {
  // This, the former place and the last score must be read before OnContestSeen below, which
  // overwrites all three with the present values. Afterwards the old and new stage are equal and
  // the upgrade would go unnoticed.
  m_isUpgraded = Kept().CurStage != Kept().OldStage;
  const int formerPlace = player::User::Instance().InfiniteLevelLastOpenContestRank;
  // Places count from 1 and rows from 0; a place of 0 or less means there is nothing to climb
  // from.
  if (formerPlace > 0) uiview->List->ClimbFrom(formerPlace - 1);
  CountCups(Kept().LastScore, Levels().Self().current_badge, Alive()).Start();
  Levels().OnContestSeen();
  if (Kept().IsInstructionGuide) return;
  ui::OneStepCommonGuideData rules =
      ui::RulesGuide(ui::EnGuideType::enInfiniteLevelInstructionGuide, uiview->InfoBtn->GetNode());
  rules.EndAct = [] { Kept().IsInstructionGuide = true; };
  ui::CommonGuideHelper::StartGuide(std::move(rules));
}

// The bar stops at each gift.
engine::Task<> UICtrlInfiniteLevelContest::CountCups(int from, int to, engine::CancelToken) {
  constexpr float kFill = 0.6f;
  constexpr int kNextGiftSound = 178;
  uiview->Cups_txt->SetString(core::Utils::GetNumberString(to));
  for (;;) {
    // Each turn plays one step. Say every step needs 10 cups and the count goes from 8 to 25: the
    // bar fills from 8 to 10, then from 0 to 10, and then stops at 5 of 10. When all steps are
    // won, step.of is 0, nothing is reached and the loop ends.
    const InfiniteLevelsManager::Step step = InfiniteLevelsManager::StepOf(from);
    const bool isReached = step.of > 0 && to - from >= step.of - step.score;
    const int next = isReached ? from + step.of - step.score : to;
    ShowStep(from, next, from != to);
    if (!isReached) co_return;
    co_await engine::Seconds(kFill);
    engine::TweenPunchScale(&uiview->GiftBtn->GetNode(), {0.3f, 0.3f, 0}, kFill / 2, 2);
    app::AudiosManager::Instance().PlayOneShot(kNextGiftSound);
    co_await engine::Seconds(kFill / 2);
    from = next;
    // The next step begins at nothing, so the full bar is emptied at once before it moves again.
    uiview->Progress->SetValue(0, false);
  }
}

// On the way to the next gift, from so many cups to so many.
void UICtrlInfiniteLevelContest::ShowStep(int from, int to, bool isMoving) {
  constexpr int kAllWonText = 20688;
  const InfiniteLevelsManager::Step step = InfiniteLevelsManager::StepOf(from);
  // The step is chosen by from alone, so to must not pass its end. From 8 to 10 in a step of 10
  // shows 10/10, where StepOf(10) would already give the next step at 0.
  const int score = step.score + to - from;
  const bool isAllWon = step.of == 0;
  uiview->GiftBtn.SetActive(!isAllWon);
  uiview->Gift.SetActive(step.reward > 0);
  // A step without a gift brings a finer cup instead, so one of the two pictures stands at the end
  // of the bar.
  uiview->NextCup.SetActive(!isAllWon && step.reward < 1);
  ShowCup(uiview->NextCup, InfiniteLevelsManager::StageOf(from) + 1);
  uiview->Progress_txt->SetString(isAllWon ? config::GameTable::GetStr(kAllWonText)
                                           : engine::Format("{}/{}", score, step.of));
  // When all is won step.of is 0, and the bar is simply full instead of dividing by it.
  const float part = isAllWon ? 1 : float(score) / float(step.of);
  if (isMoving) {
    uiview->Progress->SetValueByTween(part, false);
  } else {
    uiview->Progress->SetValue(part, false);
  }
}

void UICtrlInfiniteLevelContest::OnEnd() {
  if (m_isUpgraded)
    ui::AutoPopUIManager::Instance().OpenUI<UICtrlInfiniteLevelUpgrade>(
        ui::UIPopDefinitionEnum::MAIN_INFINITELEVEL_ANIM);
  // The exchange empties m_won, so the same gifts can't be shown twice.
  ShowInfiniteLevelRewards(std::exchange(m_won, {}));
}

// ---------------------------------------------------------------- all gifts of a round

// The last one stands on top.
static const InfiniteLevelProgressRewardTableData* GiftAt(int index) {
  const auto& rows = config::GameTable::InfiniteLevelProgressRewardTableAsset.Rows();
  // With 12 rows, index 0 gives row 11 and index 11 gives row 0. Indexes outside the table give
  // null.
  const int at = int(rows.size()) - 1 - index;
  return at >= 0 && at < int(rows.size()) ? &rows[size_t(at)] : nullptr;
}

void UICtrlInfiniteLevelReward::InitCtrl() {
  const int count = int(config::GameTable::InfiniteLevelProgressRewardTableAsset.Rows().size());
  // Opens at the gift the player is working on. With 12 gifts, ids from 1 and level 5, the index
  // is 7, which GiftAt turns into row 4, id 5. Past the last gift the result is -1 and is held at
  // 0, the top.
  uiview->MainSlider->InitWithIndex(
      count, std::clamp(count - Kept().RealProgressRewardLv, 0, std::max(0, count - 1)),
      [](engine::Node* root) { return UICtrlInfiniteLevelRewardItem::OpenChildUI(root); });
}

void UICtrlInfiniteLevelRewardItem::RegisterEvent() {
  constexpr int kLockedText = 23772;
  AddUIClickEvent(uiview->RewardBtn, [this] {
    const auto* gift = GiftAt(Index);
    if (gift && gift->id > Kept().RealProgressRewardLv)
      ui::UICtrlCommonTips::ShowDescriptionTips(kLockedText, RectTransform::Of(uiview->RewardBtn->GetNode()));
  });
}

void UICtrlInfiniteLevelRewardItem::OnRefresh() {
  const auto* gift = GiftAt(Index);
  if (!gift) return;
  const int next = Kept().RealProgressRewardLv;
  // Adds up the scores of all steps up to and including this one, so StageOf gives the cup the
  // player has once this step is done, and not the one before it.
  int cups = 0;
  for (const auto& row : config::GameTable::InfiniteLevelProgressRewardTableAsset.Rows()) {
    cups += row.Score;
    if (row.id == gift->id) break;
  }
  uiview->LevelTxt->SetString(std::to_string(gift->id));
  // The level names the step in progress, not the last one won. At level 5, gifts 1 to 4 are
  // ticked, 5 is lit and 6 onwards are locked.
  uiview->EffectObj.SetActive(gift->id == next);
  uiview->TickObj.SetActive(gift->id < next);
  uiview->LockTrs.SetActive(gift->id > next);
  uiview->Gift->GetNode().SetActive(gift->Reward > 0);
  uiview->CupIconImage.SetActive(gift->Reward < 1);
  if (gift->Reward > 0) uiview->Gift->Show(gift->Reward);
  ShowCup(uiview->CupIconImage, InfiniteLevelsManager::StageOf(cups));
}

// ---------------------------------------------------------------- the end of a round

void UICtrlInfiniteLevelSettle::RegisterEvent() {
  AddUIClickEvent(uiview->InfoBtn, [] { UICtrlInfiniteLevelInstruction::OpenUI(); });
}

void UICtrlInfiniteLevelSettle::OnShow() {
  constexpr int kCollectText = 10043, kContinueText = 10065;
  m_players = Levels().EndedGroup();
  // The rows copy this struct, so it may be local, but the players it points to must be a member
  // of the page. Being ended, the rows show no prizes; the player's own prize is shown apart.
  InfiniteLevelPlaces places{&m_players, true};
  const int prize = Kept().EndedPrize;
  uiview->RankNumber_txt->SetString("#" + std::to_string(places.OwnIndex() + 1));
  uiview->Reward_obj.SetActive(prize > 0);
  uiview->NoReward_obj.SetActive(prize == 0);
  if (prize > 0) uiview->Prize->Show(prize);
  uiview->ContinueBtn_txt->SetString(prize > 0 ? kCollectText : kContinueText);
  places.ShowIn(*uiview->List);
  uiview->List->JumpToOwn();
  ReportPlaces();
}

// The rewards are asked for only as the page ends, and an empty list opens no popup.
void UICtrlInfiniteLevelSettle::OnEnd() { ShowInfiniteLevelRewards(Levels().OnEndSeen()); }

}  // namespace level
