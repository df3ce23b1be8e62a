/*
 * Plays one of three scenes on the page with the pillars: the player stands, leaps on, or falls.
 * OnShow sets up the field as it was before the move, and once the page has opened, Replay moves
 * the heads step by step as a coroutine. A tap meanwhile goes to ShowOutcome, which cancels the
 * replay and builds the final picture directly. Both ways finish in EndReplay, so the two must
 * lead to the same result. They share m_heads, m_pillar and m_falling, which keep the values from
 * the start of the move until the end.
 */
#include "events/gemquest/UICtrlAbyssalGemQuestMain.h"

#include "analytics/Report.h"
#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/ui/RectTransform.h"
#include "events/gemquest/AbyssalGemQuestManager.h"
#include "events/gemquest/AbyssalGemQuestWindows.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardTips.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/UICtrlCommonTips.h"

namespace events {

using config::GameTable::GetStr;
using engine::RectTransform;
using engine::Seconds;
using engine::Vec2;
using player::User;
using enum AbyssalGemQuestScene;

namespace {

enum SceneText {
  LevelsToGo = 21248,
  LastLevel = 919811,
  OtherPillar = 21251,
  OwnPillar = 21252,
  Leapt = 21253,
  LevelLost = 21263,
  TimeOver = 21292,
  Explains = 919812,
  AllWon = 919814
};
enum ButtonText { PlayOn = 913100, Collect = 10043, Continue = 10065 };
// However many players are lost in a round, no more than this many heads are seen to fall.
constexpr int kMostFalling = 3;

void ReportTip(const char* from) {
  analytics::Report("AbyssalGemQuest_Compete_PageClick", {{"tips_from", from}});
}

SceneText TextOf(AbyssalGemQuestScene scene, int levelsLeft) {
  // The scene is tested before the levels left, so that number matters only for Stand, where the
  // last level has a text of its own.
  if (scene == Leap) return Quest().IsSettle() ? AllWon : Leapt;
  if (scene == Fall) return Quest().IsTimeOverFailed() ? TimeOver : LevelLost;
  return levelsLeft == 1 ? LastLevel : LevelsToGo;
}

// The player in front, the others in rows behind him.
Vec2 SpotOf(size_t head) {
  constexpr size_t kRow = 5;
  if (head == 0) return {};
  // Head 1 is row 0, column 0 and stands at (-222, 84); head 6 starts the next row at (-282, 168).
  // The shift of 30 to either side staggers the rows, so that heads don't hide those behind them.
  const size_t row = (head - 1) / kRow, column = (head - 1) % kRow;
  return {(float(column) - 2) * 126 + (row % 2 == 0 ? 30.0f : -30.0f), float(row + 1) * 84};
}

}  // namespace

void UICtrlAbyssalGemQuestMain::RegisterEvent() {
  AddUIClickEvent(uiview->BackBgBtn, [this] { ShowOutcome(); });
  AddUIClickEvent(uiview->ContinueBtn, [this] { OnClickClose(); });
  AddUIClickEvent(uiview->IntroductionBtn, [this] { OnClickIntroduction(); });
  AddUIClickEvent(uiview->RewardTipsBtn, [this] {
    ReportTip("GrandPrize");
    if (const auto* rules = Quest().TableData())
      rewards::ShowBundleTips(rules->RewardId, uiview->RewardTipsBtn->GetNode());
  });
  // The number is captured by value, as the loop variable is gone by the time of the tap.
  for (int i = 0; i < Pillars(); ++i) AddUIClickEvent(Pillar(i).TipsButton, [this, i] { OnClickTips(i); });
}

void UICtrlAbyssalGemQuestMain::OnShow() {
  const User& user = User::Instance();
  const auto* rules = Quest().TableData();
  const int levels = rules ? rules->LevelRound : 0, won = user.AbyssalGemQuest_PassLevelCount;
  const int players = user.AbyssalGemQuest_RemainPlayerNumber,
            before = user.AbyssalGemQuest_RemainPlayerNumber_LastRound;
  // The crowd thins by one head for each level won, but doesn't exceed the players who remain.
  // With 7 levels and 3 won, 11 heads stand there, or 5 if only 5 players are left.
  const int standing = std::min(std::max(2 * levels - won, 0), players);
  m_isMoving = false;
  // On a leap the count already includes the level just won, so the heads must start one pillar
  // back: with 3 won they stand on pillar 2 and leap to 3.
  m_pillar = std::clamp(m_data == Leap ? won - 1 : won, 0, Pillars() - 1);
  // A fall shows three heads, the player among them. On a leap it is the loss of the round, cut to
  // three: from 50 players to 42 still gives 3.
  m_falling = m_data == Stand  ? 0
              : m_data == Fall ? kMostFalling
                               : std::clamp(before - players, 0, kMostFalling);
  // Those who are about to fall stand there in addition to those who will be left, for example 11
  // + 3 = 14 heads, before Place applies its own limit.
  Place(m_pillar, m_data == Leap ? standing + m_falling : standing, true);
  // A leap opens with the old number of players, from which Replay then counts down.
  ShowCounts(m_pillar, m_data == Leap ? before : players);
  // EndReplay brings the button back. Stand has no replay, so there it stays hidden.
  uiview->ContinueBtn.SetActive(false);
  uiview->DescriptionText->SetString(engine::FormatText(GetStr(TextOf(m_data, levels - won)), levels - won));
  const auto prize =
      rules ? rewards::RewardManager::Instance().GetRewardBundle(rules->RewardId) : rewards::RewardList();
  uiview->RewardCountText->SetString(prize.empty() ? ""
                                                   : core::Utility::Number2Thousand(prize.front().rewardNum));
  if (Quest().IsPlaying())
    InitCommonClock(uiview->ClockRoot.Get(), Quest().AbyssalRemainTime(), "CommonActivityClock");
}

void UICtrlAbyssalGemQuestMain::OnOpenAnimationEnd() {
  User& user = User::Instance();
  Quest().OnEnterGameTryChangeBG(false);
  // Leap and Fall leave here, so the guide to the rules can only start in Stand.
  if (m_data != Stand) return Replay(m_replay.Token()).Start();
  // The flag is set when the rules are opened, not when the guide starts. A player who ignores the
  // guide will get it again.
  if (user.AbyssalGemQuest_RulesGuideCompleted || ui::CommonGuideHelper::IsGuiding()) return;
  ui::CommonGuideHelper::StartGuide(
      {.Type = ui::EnGuideType::enAbyssalGemQuestRules,
       .ResponseArea = &RectTransform::Ensure(uiview->IntroductionBtn->GetNode()),
       .ContentTxt = GetStr(Explains),
       .GuideStyle = ui::EnGuideStyle::Arrow,
       .ArrowState = ui::CommonGuideArrowState::BOTTOM});
}

// The first tap during a replay skips to its result, and the next one closes the page.
void UICtrlAbyssalGemQuestMain::OnClickClose() { m_isMoving ? ShowOutcome() : Destroy(); }

void UICtrlAbyssalGemQuestMain::OnEnd() {
  // The coroutine works on the heads and the view, so it has to stop before they go away.
  m_replay.Cancel();
  // The failed try moves on as the page is left, which keeps its state readable for the texts
  // while the fall is shown.
  if (m_data == Fall) Quest().TryTransition2FinishChallengeState();
}

// ---------------------------------------------------------------- what there is to know

void UICtrlAbyssalGemQuestMain::OnClickIntroduction() {
  analytics::Report("AbyssalGemQuest_Help_Click");
  // Another guide that happens to run is left alone.
  if (ui::CommonGuideHelper::IsType(ui::EnGuideType::enAbyssalGemQuestRules))
    ui::CommonGuideHelper::TryCloseGuideAndGroupNext();
  User::Instance().AbyssalGemQuest_RulesGuideCompleted = true;
  UICtrlAbyssalGemQuestInstruction::OpenUI();
}

void UICtrlAbyssalGemQuestMain::OnClickTips(int pillar) {
  if (m_isMoving) return ShowOutcome();
  const User& user = User::Instance();
  // After a fall the player stands on no pillar, so every one of them counts as somebody else's.
  const bool isOwn = m_data != Fall && pillar == user.AbyssalGemQuest_PassLevelCount;
  ReportTip(isOwn ? "Profile" : "Column");
  ui::UICtrlCommonTips::ShowDescriptionTips(engine::FormatText(GetStr(isOwn ? OwnPillar : OtherPillar),
                                                               user.AbyssalGemQuest_RemainPlayerNumber.Get()),
                                            &RectTransform::Ensure(*Pillar(pillar).PlayerHeadPoint),
                                            ui::EArrowDirection::Down);
}

// ---------------------------------------------------------------- who stands where

void UICtrlAbyssalGemQuestMain::RecycleHeads() {
  // The member is emptied before the heads are given back. Slots can be null, as Place leaves the
  // player's empty when he has fallen.
  for (const auto& head : std::exchange(m_heads, {})) {
    if (head) head->Recycle();
  }
}

// Whoever is left in front is drawn last. The rock never falls.
void UICtrlAbyssalGemQuestMain::Place(int pillar, int heads, bool hasPlayer) {
  RecycleHeads();
  for (int i = 1; i < Pillars(); ++i) {
    Pillar(i).Root()->SetActive(i >= pillar);
    Pillar(i).Rubble.SetActive(false);
    engine::KillTweens(Pillar(i).Body.Get());
  }
  // There is at least one slot even if nobody stands there, because ShowPlayerAfloat reads slot 0
  // without a check of the size.
  m_heads.resize(size_t(std::clamp(heads, 1, AbyssalGemQuestManager::kHeads)));
  // ShowOutcome asks for the pillar after the current one, which past the last doesn't exist. The
  // slots are there then, but without heads.
  if (pillar >= Pillars()) return;
  // Counting down adds the player's head last and so on top. Without him the loop ends after slot
  // 1: three slots give heads 2 and 1.
  for (size_t i = m_heads.size(); i-- > (hasPlayer ? 0 : 1);) {
    UIItemAbyssalHead* head = AddHead(i);
    if (head) head->StandAt(*Pillar(pillar).PlayerHeadPoint, SpotOf(i));
  }
}

UIItemAbyssalHead* UICtrlAbyssalGemQuestMain::AddHead(size_t number) {
  UIItemAbyssalHead* head = UIItemAbyssalHead::OpenHead(uiview->HeadRoot.Get());
  // Slots of the page run opposite to those of the field: 0 becomes kHeads - 1, which SetHead
  // takes for the player, 1 becomes kHeads - 2, and so on.
  if (head) head->SetHead(AbyssalGemQuestManager::kHeads - 1 - int(number));
  m_heads[number] = head;
  return head;
}

void UICtrlAbyssalGemQuestMain::ShowPlayerAfloat() {
  // After a full replay the head that fell is still in slot 0 and is used again. After a skip
  // Place has left the slot empty, and a new one is made.
  UIItemAbyssalHead* player = m_heads[0] ? m_heads[0].Get() : AddHead(0);
  if (player) player->Float(*Pillar(m_pillar).SplashRight);
}

void UICtrlAbyssalGemQuestMain::ShowCounts(int levels, int players) {
  const auto* rules = Quest().TableData();
  if (!rules) return;
  uiview->LevelText_simple->SetString(engine::Format("{}/{}", levels, rules->LevelRound));
  // The robots don't include the player, so 99 of them make a field of 100.
  uiview->PlayerNumberText_simple->SetString(engine::Format("{}/{}", players, rules->RobotCount + 1));
}

// ---------------------------------------------------------------- how it went on

// The player leaps first, the others after him, and the pillar goes down with those who are left there. When he
// has failed, he is one of them.
engine::Task<> UICtrlAbyssalGemQuestMain::Replay(engine::CancelToken) {
  constexpr float kSeen = 0.35f, kLead = 0.28f, kBetween = 0.06f, kSinks = 1.1f, kCounts = 0.8f, kRead = 1.3f;
  const bool hasFallen = m_data == Fall;
  const User& user = User::Instance();
  const int before = user.AbyssalGemQuest_RemainPlayerNumber_LastRound,
            now = user.AbyssalGemQuest_RemainPlayerNumber;
  const size_t others = size_t(hasFallen ? m_falling - 1 : m_falling);
  // The index of the first head behind that falls. With 14 heads and 3 others falling it is 11:
  // heads 0 to 10 leap and 11 to 13 drop. The inner minimum keeps slot 0 out of the others,
  // however few heads there are.
  const size_t staying = m_heads.size() - std::min(m_heads.size() - 1, others);
  m_isMoving = true;
  co_await Seconds(kSeen);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::AbyssalGemJump);
  for (size_t i = hasFallen ? 1 : 0; i < staying; ++i) {
    if (m_heads[i] && m_pillar + 1 < Pillars())
      m_heads[i]->JumpToTargetPoint(*Pillar(m_pillar + 1).PlayerHeadPoint, SpotOf(i));
    if (i % 3 == 0) PlaySound(AbyssalAudio::Jump);
    // After the player's lead of 0.28 seconds the others follow every 0.06, without waiting for
    // one another to land.
    co_await Seconds(i == 0 ? kLead : kBetween);
  }
  // The last one to leap needs a whole jump to land before the pillar may go.
  co_await Seconds(UIItemAbyssalHead::kJump);

  if (m_pillar > 0) Crumble(m_pillar);
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::AbyssalGemShake);
  if (hasFallen) Drop(m_heads[0].Get(), 0);
  for (size_t i = staying; i < m_heads.size(); ++i) Drop(m_heads[i].Get(), i);
  // Longer than the 0.9 seconds of Crumble and the 0.58 that a drop takes with its sinking, so no
  // tween of the fall still holds the player's head when Float takes it over.
  co_await Seconds(kSinks);

  if (hasFallen) {
    ShowPlayerAfloat();
  } else {
    // The page's node is the target so that ShowOutcome can kill the count. Cancelling the
    // coroutine is not relied on for that; a count still running would write over the final
    // numbers.
    co_await engine::TweenFloat(float(before), float(now), kCounts, [this](float players) {
      ShowCounts(User::Instance().AbyssalGemQuest_PassLevelCount, int(players));
    }).SetTarget(&uiview->GetNode());
    PlaySound(AbyssalAudio::Counted);
  }
  EndReplay();
  if (!Quest().IsSettle()) co_return;
  // Only a replay seen to its end closes by itself. A skip cancels it before this point, and the
  // player closes the page with the button.
  co_await Seconds(kRead);
  Destroy();  // the prize comes next
}

void UICtrlAbyssalGemQuestMain::Crumble(int pillar) {
  constexpr float kTime = 0.9f;
  engine::Node* body = Pillar(pillar).Body.Get();
  PlaySound(AbyssalAudio::Crumbles);
  Pillar(pillar).Rubble.SetActive(true);
  // The shake moves the root while the sinking moves the body, so the two don't write to the same
  // position.
  engine::TweenShakeMove(Pillar(pillar).Root().Get(), {0.12f, 0.05f, 0}, kTime);
  engine::TweenAnchored(body, {0, -420}, kTime).SetEase(engine::Ease::InQuad).SetTarget(body);
  engine::TweenFade(body, 0, kTime).SetEase(engine::Ease::InQuad).SetTarget(body);
}

// To one side or the other, and into the water.
void UICtrlAbyssalGemQuestMain::Drop(UIItemAbyssalHead* head, size_t number) {
  constexpr float kTurn = 170, kGoesUnder = 0.16f;
  if (!head) return;
  engine::Node& node = head->GetNode();
  // Number 0 goes to the right, which is why ShowPlayerAfloat lets the player come up at
  // SplashRight.
  const bool isLeft = number % 2 == 1;
  engine::Node* water = (isLeft ? Pillar(m_pillar).SplashLeft : Pillar(m_pillar).SplashRight).Get();
  engine::TweenTurn(&node, isLeft ? kTurn : -kTurn, UIItemAbyssalHead::kJump).SetTarget(&node);
  head->JumpToTargetPoint(*water).OnComplete([&node, water] {
    PlaySound(AbyssalAudio::Splash);
    // Off and on again restarts the splash when an earlier head has already switched it on at this
    // side.
    for (bool isShown : {false, true}) water->Child(0)->SetActive(isShown);
    engine::TweenScale(&node, 0, kGoesUnder).SetTarget(&node);
  });
}

// What is still to be seen, at once.
void UICtrlAbyssalGemQuestMain::ShowOutcome() {
  if (!m_isMoving) return;
  const User& user = User::Instance();
  // The replay has to end first, since Place replaces the heads it is moving.
  m_replay.Cancel();
  engine::KillTweens(&uiview->GetNode());
  // Those who fell are taken off: 14 heads less 3 leaves 11. After a fall 11 less 2 leaves 9
  // slots, of which the player's own stays empty until he is shown afloat.
  Place(m_pillar + 1, int(m_heads.size()) - (m_data == Fall ? m_falling - 1 : m_falling), m_data != Fall);
  if (m_data == Fall) ShowPlayerAfloat();
  ShowCounts(user.AbyssalGemQuest_PassLevelCount, user.AbyssalGemQuest_RemainPlayerNumber);
  EndReplay();
}

void UICtrlAbyssalGemQuestMain::EndReplay() {
  constexpr float kAppears = 0.3f;
  engine::Node& button = uiview->ContinueBtn->GetNode();
  m_isMoving = false;
  uiview->ContinueBtn.SetActive(true);
  uiview->ContinueText->SetString(m_data == Fall ? Continue : Quest().IsSettle() ? Collect : PlayOn);
  button.SetLocalScale(0);
  engine::TweenScale(&button, 1, kAppears).SetEase(engine::Ease::OutBack).SetTarget(&button);
}

}  // namespace events
