/*
 * Shows the quest's pages around the climb itself: the invitation, the wait after a fall, the
 * gathering of the players, the prize, and the icon and banner at home. An accepted invitation
 * starts the try and leads to the gathering, which opens the main page once its count is done.
 * What they show is read from the quest manager and the player's record. The gathering and the
 * prize page borrow head items, which they must give back before filling their places again.
 */
#include "events/gemquest/AbyssalGemQuestWindows.h"

#include "activities/LeavesWithItsEvent.h"
#include "activities/race/RaceHost.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Format.h"
#include "events/gemquest/UICtrlAbyssalGemQuestMain.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "player/User.h"
#include "player/UserEvents.h"
#include "rewards/flight/CoinPictures.h"
#include "ui/popups/AutoPopUIManager.h"

namespace events {

using config::GameTable::GetStr;
using player::User;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {

enum Text { Invitation = 21246, SharedPrize = 21259, OwnPrize = 21293, PrizeOfTwo = 919813 };
constexpr char kClock[] = "CommonActivityClock";
constexpr double kAtOnce = 0.01;  // seconds

// The list is emptied before the first head is given back, so none can be given back twice. Places
// for which no head could be opened hold null and are passed over.
void RecycleAll(std::vector<engine::Ref<UIItemAbyssalHead>>& heads) {
  for (const auto& head : std::exchange(heads, {})) {
    if (head) head->Recycle();
  }
}

}  // namespace

void PlaySound(AbyssalAudio audio) { app::AudiosManager::Instance().PlayOneShot(int(audio)); }

// ---------------------------------------------------------------- before it

void UICtrlAbyssalGemQuestOpen::RegisterEvent() {
  // A corrected clock runs OnShow again on the open page, so OnShow has to bear being called more
  // than once.
  AddEvent(player::event::OnAppTimeUpdateSuccess, engine::On<&UICtrlAbyssalGemQuestOpen::OnShow>(this));
  AddUIClickEvent(uiview->Continue_btn, [this] {
    // A refusal leaves the page open, and the try isn't begun.
    if (!MayBeginOrSays()) return;
    Answer([] {
      // The event may end while the page is open; then the try doesn't begin and no gathering
      // follows.
      if (Quest().Transition2PlayingState())
        AutoPopUIManager::Instance().OpenUI<UICtrlAbyssalGemQuestTarget>(ABYSSAL_GEM_QUEST_TARGET);
    });
  });
}

void UICtrlAbyssalGemQuestOpen::OnShow() {
  const auto* rules = Quest().TableData();
  if (rules)
    uiview->Dest_txt->SetString(engine::FormatText(GetStr(Invitation), rules->LevelRound,
                                                   rules->GameTime / core::TimeUtils::Hour2Second));
  // The clock of an earlier OnShow has to go before a new one is set up. Time that is already over
  // becomes a hundredth of a second, so the clock never starts at zero or below.
  ReleaseCommonClock();
  InitCommonClock(uiview->ClockRoot.Get(), std::max(Quest().AbyssalRemainTime(), kAtOnce), kClock,
                  LeavesWithItsEvent(*this));
}

// Its time may run out as it opens.
void UICtrlAbyssalGemQuestWait::OnShow() {
  // With 0.2 seconds left the clock still gets a full one, and only its end destroys the window.
  InitCommonClock(uiview->ClockRoot.Get(), std::max(Quest().AbyssalRemainTime(), 1.0), kClock,
                  [this] { Destroy(); });
}

void UICtrlAbyssalGemQuestInstruction::InitCtrl() { analytics::Report("AbyssalGemQuest_Help_Show"); }

// ---------------------------------------------------------------- all come together

void UICtrlAbyssalGemQuestTarget::OnShow() {
  const auto& places = uiview->PlayerHeadList;
  RecycleAll(m_heads);
  for (size_t i = 0; i < places.size(); ++i) {
    // All places start at scale zero, and Gather lets them grow one after the other.
    places[i]->SetLocalScale(0);
    places[i]->SetAsFirstSibling();  // the player is in front
    UIItemAbyssalHead* head = UIItemAbyssalHead::OpenHead(places[i].Get());
    // Faces are taken from the end of the lists: place 0 gets face 21, the player's, place 1 gets
    // face 20, and so on.
    if (head) head->SetHead(AbyssalGemQuestManager::kHeads - 1 - int(i));
    m_heads.emplace_back(head);
  }
  uiview->Dest_txt_simple->SetString("");
  // Set here and not in Gather, so that a click during the opening animation can't close the page
  // either.
  m_isGathering = true;
}

void UICtrlAbyssalGemQuestTarget::OnOpenAnimationEnd() { Gather(Alive()).Start(); }

// Counts up to the full number while heads appear in step with it. For 100 players the count goes
// 1, 2, 3, 4, 5, 9, 13 up to 97 and then 100, as the last step is cut short. Without rules it is
// 1/1 and ends at once.
engine::Task<> UICtrlAbyssalGemQuestTarget::Gather(engine::CancelToken) {
  constexpr float kFirst = 0.07f, kLeast = 0.03f, kAppears = 0.25f, kHead = 0.7f;
  constexpr int kSlow = 5, kStep = 4;
  const auto* rules = Quest().TableData();
  const int all = rules ? rules->RobotCount + 1 : 1;
  size_t shown = 0;
  PlaySound(AbyssalAudio::Appears);
  for (int count = 1;; count = std::min(all, count + (count < kSlow ? 1 : kStep))) {
    // Multiplied before it is divided, so the full count gives exactly all places. With 22 places
    // and 49 of 100 players, 10 heads are out; the max below shows the player's own from the
    // start.
    const size_t wanted = uiview->PlayerHeadList.size() * size_t(count) / size_t(all);
    for (; shown < std::max<size_t>(wanted, 1); ++shown)
      engine::TweenScale(uiview->PlayerHeadList[shown].Get(), kHead, kAppears).SetEase(engine::Ease::OutBack);
    uiview->Dest_txt_simple->SetString(engine::Format("{}/{}", count, all));
    if (count >= all) break;
    // The pauses shrink as the count nears its end: of 100 players, about 0.069 seconds after the
    // first and the least, 0.03, from 61 on.
    co_await engine::Seconds(std::max(kLeast, kFirst * float(all - count) / float(all)));
  }
  PlaySound(AbyssalAudio::Counted);
  m_isGathering = false;
}

void UICtrlAbyssalGemQuestTarget::OnClickClose() {
  if (m_isGathering) return;
  Answer([] {
    AutoPopUIManager::Instance().OpenUI<UICtrlAbyssalGemQuestMain>(ABYSSAL_GEM_QUEST_MAIN,
                                                                   AbyssalGemQuestScene::Stand);
  });
}

// ---------------------------------------------------------------- the prize

void AbyssalGemQuestWinners::OnShow() {
  const auto& view = static_cast<const UIViewAbyssalGemQuestComplete&>(*View());
  const int others = std::max(User::Instance().AbyssalGemQuest_FinalRewardPlayerNumber - 1, 0);
  // The number counts the others, not the winners: 2 winners leave 1 and take the text for two, 3
  // winners leave 2 and take the shared one.
  m_data.ContentStrId = others == 0 ? OwnPrize : others == 1 ? PrizeOfTwo : SharedPrize;
  m_data.ContentValue = std::to_string(others);
  // This and the texts go into m_data before the base's OnShow is called; keep that order.
  m_data.ClickClaimBtnCallBack = [this, winners = view.Winners.Get()] {
    constexpr float kLeave = 0.3f;
    engine::TweenFade(winners, 0, kLeave);
    for (const rewards::RewardData& prize : m_data.RewardDataList)
      if (prize.IsCoin())
        rewards::ShowCoinAdd(prize.rewardNum, Parts().RewardRoot_trans->GetNode().Position());
  };
  RewardWindow::OnShow();
  RecycleAll(m_heads);
  const auto add = [this](engine::Node* place, int number) {
    UIItemAbyssalHead* head = place ? UIItemAbyssalHead::OpenHead(place) : nullptr;
    if (head) head->SetHead(AbyssalGemQuestManager::kHeads - 1 - number);
    m_heads.emplace_back(head);
  };
  add(view.SelfHeadNode.Get(), 0);
  // There may be more winners than places: with 8 winners and 5 places, only 5 of the 7 others are
  // seen.
  for (int i = 0; i < std::min(others, int(view.PlayerHeadList.size())); ++i)
    add(view.PlayerHeadList[size_t(i)].Get(), i + 1);
  PlaySound(AbyssalAudio::Won);
}

void AbyssalGemQuestWinners::OnEnd() {
  // The heads go back while the window still stands, before the base ends it.
  RecycleAll(m_heads);
  RewardWindow::OnEnd();
}

// ---------------------------------------------------------------- at home

void UICtrlIconAbyssalGemQuest::OnInit() {
  AddEvent(event::OnAbyssalGemQuestStateChange, ui::On<&UICtrlIconAbyssalGemQuest::SpanTick>(this));
}

void UICtrlIconAbyssalGemQuest::Refresh() {
  const auto* rules = Quest().TableData();
  ShowCountDown(Quest().AbyssalRemainTime());
  // Has to come after ShowCountDown, to overrule the time given there.
  if (Quest().IsWaiting()) uiview->TimeLeft = 0;  // nothing ends, and nothing can be done
  uiview->StartBoard_obj.SetActive(Quest().IsCanJoin());
  // The start board and the time pill take turns: just one of them is on.
  uiview->TimePill.SetActive(!Quest().IsCanJoin());
  uiview->IconSliceProgressBarBG_obj.SetActive(Quest().IsPlaying());
  if (rules)
    uiview->IconSliceProgressBar->ShowPercentDirectly(User::Instance().AbyssalGemQuest_PassLevelCount,
                                                      rules->LevelRound);
}

void UICtrlBuffBannerAbyssal::RegisterEvent() {
  AddUIClickEvent(uiview->BgBtn, [] {
    // The menu is asked for first, so without it IsRestingOrSays isn't called and says nothing.
    if (!level::UICtrlMenuPlayBase::UICtrl() || !Quest().IsRestingOrSays()) return;
    level::UICtrlMenuPlayBase::CloseUI();
    auto wait = AutoPopUIManager::CreateConfig<UICtrlAbyssalGemQuestWait>(ABYSSAL_GEM_QUEST_Wait);
    // The play menu was closed to make room for the wait page, and this brings it back afterwards.
    wait.CompleteCallback = [] { level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enNone); };
    AutoPopUIManager::Instance().OpenUI(std::move(wait));
  });
}

void UICtrlBuffBannerAbyssal::OnShow() {
  home::ActBannerManager::SetBannerTitleBg(uiview->Board.Get(), uiview->Line.Get());
  // Unlike the clocks of the pages above, this one is given nothing to do at its end.
  InitCommonClock(uiview->ClockRoot.Get(), Quest().AbyssalRemainTime(), kClock);
}

}  // namespace events
