/*
 * Shows a player's head, team and cups, his own or somebody else's depending on whether
 * m_data.player is set. OnShow draws the head, then starts either ShowOther, which queries the
 * wins, or ShowOwn, which waits for the manager's data, draws the cups, grants the points and
 * plays what is new. ShowCup draws a cell and keeps its wins in m_wins, which Replay compares with
 * the manager's totals and OnClickCup reads. While Replay runs, m_isReplaying makes taps on cups
 * do nothing.
 */
#include "activities/achievements/UICtrlAchievementInfo.h"

#include <algorithm>

#include "activities/achievements/AchievementTips.h"
#include "activities/achievements/AchievementWindows.h"
#include "analytics/Report.h"
#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "core/utils/Objects.h"
#include "engine/base/Format.h"
#include "home/profile/UICtrlHeadSetting.h"
#include "home/profile/UIItemCommonHead.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "social/OwnUserId.h"
#include "social/PlayerRow.h"
#include "social/TeamManager.h"
#include "social/teams/info/UICtrlLeaderboardTeamInfo.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/TeamIcons.h"
#include "ui/core/UIEvents.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/guides/RulesGuide.h"
#include "ui/popups/UICtrlCommonTips.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace activities {

using config::GameTable::GetStr;
using engine::FormatText;
using engine::Task;
using player::User;
using ui::On;

namespace {

// Must match the layout of the scroll view: Replay, ScrollTo and the choice of a flying label in
// Fly all derive rows and columns from it.
constexpr size_t kColumns = 3;
constexpr int kNoConnection = 21969;
constexpr engine::Color kNotWon{1, 1, 1, 0.45f};

const std::vector<AchievementType>& Kinds() { return AchievementManager::AchievementShowList(); }

void Report(const char* event, analytics::Parameters values) { analytics::Report(event, std::move(values)); }

}  // namespace

// ---------------------------------------------------------------- the player

void WallOfCups::RegisterEvent() {
  AddUIClickEvent(Parts().Edit_PlayerIcon_btn, [] {
    Report("Profile_Edit_Click", {});
    home::UICtrlHeadSetting::OpenUI({.from = "achievement_base_info"});
  });
  AddUIClickEvent(Parts().View_Team_btn, [this] {
    social::UICtrlLeaderboardTeamInfo::OpenUI({.clanId = Player().clan_id, .from = m_data.from});
  });
  AddUIClickEvent(Parts().Instruction_btn, [] { UICtrlAchievementInstruction::OpenUI(); });
  // The index is captured by value, as the loop variable is gone when the tap comes. It is good
  // for both Parts().Cups and Kinds(), which run in the same order.
  for (size_t i = 0; i < Parts().Cups.size(); ++i)
    AddUIClickEvent(Parts().Cups[i]->Cup_btn, [this, i] { OnClickCup(i); });
  // These four redraw the head, name and team but leave the cups alone, so they can arrive during
  // a replay without disturbing it.
  AddEvent(social::event::OnTeamNameSetSuccess, On<&WallOfCups::ShowPlayer>(this));
  AddEvent(social::event::OnChangeHeadNameStyleId, On<&WallOfCups::ShowPlayer>(this));
  AddEvent(player::event::RefreshUnlockHeadNewFlag, On<&WallOfCups::ShowPlayer>(this));
  AddEvent(social::event::OnRefreshSelfUnion, On<&WallOfCups::ShowPlayer>(this));
  AddEvent(ui::event::AnyUIShowHide, On<&WallOfCups::ShowDots>(this));
}

void WallOfCups::ShowDots() {
  Parts().HeadGreenPoint.SetActive(IsSelf() && player::UserAvatarData::Instance().HasNewLooks());
}

// For the player himself only the id, level and team are filled in, and other fields keep their
// defaults. That is why ShowWins doesn't rely on infinite_badge for him.
social::PlayerLeaderboardCellData WallOfCups::Player() const {
  if (!IsSelf()) return *m_data.player;
  const social::M3UnionItem& team = *social::M3UnionInfo::Instance().team;
  social::PlayerLeaderboardCellData self;
  self.user_id = social::OwnUserId();
  self.main_level = User::Instance().MaxLevel;
  self.clan_id = team.clan_id, self.clan_name = team.clan_name, self.icon = team.icon;
  return self;
}

void WallOfCups::ShowPlayer() {
  constexpr int kLevelText = 911000;
  const social::PlayerLeaderboardCellData player = Player();
  social::ShowPlayerHead(m_head, Parts().PlayerHeadRoot_tra.Get(), player);
  social::ShowPlayerName(*Parts().NameItem, player);
  Parts().PlayerLevel_txt->SetString(FormatText(GetStr(kLevelText), player.main_level));
  ShowWins(player.infinite_badge);
  Parts().TeamInfoRoot_tra.SetActive(!player.clan_id.empty());
  Parts().TeamName_txt->SetString(player.clan_name);
  social::ShowTeamBadge(Parts().TeamBadgeIcon_img, player.icon);
  Parts().FriendState->ShowFor(player.user_id);
  Parts().Edit_PlayerIcon_btn.SetActive(IsSelf());
  ShowDots();
}

// The argument counts only for somebody else; for the player himself it is replaced by the current
// badge. His own counter is visible whenever the endless levels are open, even at 0, while another
// player's needs at least one cup.
void WallOfCups::ShowWins(int cups) {
  const auto& endless = level::InfiniteLevelsManager::Instance();
  if (IsSelf()) cups = endless.Self().current_badge;
  Parts().EndlessLevelRoot_tra.SetActive(IsSelf() ? endless.IsOpen() : cups > 0);
  Parts().PlayerEndlessLevel_txt_simple->SetString(std::to_string(cups));
  if (IsSelf()) {
    Parts().LevelStreakItem->Setup(events::UIItemLevelStreak::SourceType::Homepage);
  } else {
    Parts().LevelStreakItem->SetActive(false);
  }
}

void WallOfCups::OnShow() {
  constexpr int kFromLevel = 23908, kLater = 20919;
  AchievementManager& manager = AchievementManager::Instance();
  const bool isOpen = manager.ActivityIsOpen();
  // Replay clears the flag only when it reaches its end, so a show doesn't rely on the last one
  // having got that far.
  m_isReplaying = false;
  ShowPlayer();
  Parts().PointBar.SetActive(isOpen && IsSelf());
  Parts().Instruction_btn.SetActive(isOpen && IsSelf());
  Parts().Buffering_obj.SetActive(isOpen);
  Say(0);
  Parts().ScrollView_rect.SetActive(false);
  // With no run open the page stops here with a text in place of the cups: one for a player below
  // the opening level, another for one who has reached it.
  if (!isOpen) return Say(User::Instance().MaxLevel < manager.OpenLevel() ? kFromLevel : kLater);
  if (!IsSelf()) return ShowOther(Alive()).Start();
  // Drawn before ShowOwn grants anything, so the bar starts from the earlier points and the
  // flights can count it up.
  Parts().PointBar->Refresh(manager.GetCurrentAchievementPoint());
  ShowOwn(Alive()).Start();
}

// The clock doesn't come in with the page, so it comes after it.
void WallOfCups::OnOpenAnimationEnd() {
  const double seconds = AchievementManager::Instance().RemainTime();
  // OnShow makes the bar active only on the player's own page during an open run, so its state
  // also tells whether a clock belongs here.
  if (IsSelf() && Parts().PointBar->GetNode().IsActive() && seconds > 0)
    InitCommonClock(Parts().ClockRootTransform.Get(), seconds, "CommonActivityClock");
}

void WallOfCups::Say(int textId) {
  Parts().FunctionClose_txt.SetActive(textId > 0);
  if (textId > 0)
    Parts().FunctionClose_txt->SetString(
        FormatText(GetStr(textId), AchievementManager::Instance().OpenLevel()));
}

// ---------------------------------------------------------------- the cups

Task<> WallOfCups::ShowOther(engine::CancelToken) {
  const auto wins = co_await AchievementManager::QueryPlayerInfo(m_data.player->user_id);
  Parts().Buffering_obj.SetActive(false);
  // No answer is different from an empty one: without an answer the page closes with a toast,
  // while an empty answer draws each cup with 0 wins.
  if (!wins) {
    ui::UICtrlCommonToast::OpenUI(GetStr(kNoConnection));
    co_return Destroy();
  }
  ReportShown();
  Parts().ScrollView_rect.SetActive(true);
  // Cells and kinds are paired by index, so AchievementShowList needs at least as many entries as
  // the view has cells.
  for (size_t i = 0; i < Parts().Cups.size(); ++i) {
    const auto found = wins->find(Kinds()[i]);
    ShowCup(i, found == wins->end() ? 0 : found->second);
  }
}

// What is new is first shown as the player has seen it last.
Task<> WallOfCups::ShowOwn(engine::CancelToken owner) {
  constexpr float kPatience = 3, kGiftsAreSeen = 2;  // seconds
  AchievementManager& manager = AchievementManager::Instance();
  const auto isKnown = [&manager] { return manager.SelfDataInit(); };
  // After three seconds without data the buffering sign gives way to the connection text, but the
  // wait goes on without a limit. When the data does come, the text is removed and the page fills
  // as usual.
  if (!co_await engine::Until(isKnown, kPatience)) {
    Parts().Buffering_obj.SetActive(false);
    Say(kNoConnection);
    co_await engine::Until(isKnown);
    Say(0);
  }
  Parts().Buffering_obj.SetActive(false);
  Parts().ScrollView_rect.SetActive(true);
  for (size_t i = 0; i < Parts().Cups.size(); ++i) {
    const int wins = manager.GetTotalProgress(Kinds()[i]), seen = manager.GetSeenProgress(Kinds()[i]);
    // Only a higher level counts as new, not mere progress. If levels were won at 5 and 10, going
    // from 4 to 6 would first show 4 and be replayed, while going from 6 to 8 would show 8 at
    // once.
    const bool isNew = manager.GetCup(Kinds()[i], seen).level < manager.GetCup(Kinds()[i], wins).level;
    ShowCup(i, isNew ? seen : wins);
  }
  // Granted before the replay, so leaving the page midway costs the player only the animation. The
  // result says how many points each kind has to fly.
  const Wins paid = manager.GrantPointOnPageOpen();
  manager.ClearWarning();
  ReportShown();
  co_await Replay(paid, owner);
  // Longer than the one-second count in AddGain, so the last count can finish before Refresh stops
  // it and rebuilds the gifts. With nothing paid there is no wait.
  if (!paid.empty()) co_await engine::Seconds(kGiftsAreSeen);
  Parts().PointBar->Refresh(manager.GetCurrentAchievementPoint());  // on the way to the next large gift
  ShowWhereRulesAre();
}

void WallOfCups::ShowWhereRulesAre() {
  auto& isSeen = AchievementDiffcultyData::Instance().IsGuideTipsInfo;
  if (isSeen) return;
  // The flag is set by the guide's callback, not here. The callback's reference is bound to the
  // field of the singleton, so it stays valid after this method returns.
  ui::CommonGuideHelper::StartGuide(ui::RulesGuide(ui::EnGuideType::enAchievementTipsInfo,
                                                   Parts().Instruction_btn->GetNode(),
                                                   [&isSeen] { isSeen = true; }));
}

void WallOfCups::ReportShown() const {
  std::string cups;
  for (AchievementType type : Kinds()) {
    const int wins = AchievementManager::Instance().GetTotalProgress(type);
    cups += (cups.empty() ? "" : "|") + AchievementManager::GetAchievementEsString(type, wins);
  }
  Report("Information_Page_Show", {{"page_from", m_data.from}, {"countactivity_show", cups}});
}

// Draws a cell for any number of wins, not just the current one: ShowOwn passes older wins for a
// cup that is to be replayed, and Upgrade later passes the total.
void WallOfCups::ShowCup(size_t index, int wins) {
  const AchievementManager& manager = AchievementManager::Instance();
  const AchievementType type = Kinds()[index];
  const AchievementCup cup = manager.GetCup(type, wins);
  const auto& cell = Parts().Cups[index];
  // A cell is locked, on its way, or neither. Locked and on its way exist only on the player's own
  // wall; the total is shown for his full cups and for whatever cups another player has won.
  const bool isLocked = cup.level == 0 && IsSelf() && AchievementManager::IsLock(type);
  const bool isOnWay = IsSelf() && !isLocked && !cup.IsFull();
  m_wins[type] = wins;
  cell->EventName_txt->SetString(AchievementManager::GetEventName(type));
  cell->New_obj.SetActive(false);
  cell->Lock_obj.SetActive(isLocked);
  core::Utils::SetSprite(cell->Cup_img,
                         assets::AssetManager::LoadSprite(manager.GetCupSprite(type, cup.level)));
  cell->Cup_img->color = isLocked || (cup.level == 0 && !IsSelf()) ? kNotWon : engine::Color();
  cell->ProgressNode_tra.SetActive(isOnWay);
  // With progress 3 of 4 the bar stands at 0.75; without the casts the integer division would give
  // 0. A cup that isn't on its way never divides by needed.
  cell->ProgressBar->SetValue(isOnWay ? float(cup.progress) / float(cup.needed) : 0, false);
  cell->Progress_txt->SetString(engine::Format("{}/{}", cup.progress, cup.needed));
  // The points belong to the next level, one above the level that the cup has now.
  cell->Point_txt->SetString("+" + std::to_string(manager.GetPointByIndex(type, cup.level + 1)));
  cell->TotalProgressNode_tra.SetActive(!isOnWay && cup.level > 0);
  cell->TotalProgress_txt->SetString(std::to_string(wins));
}

void WallOfCups::OnClickCup(size_t index) {
  if (m_isReplaying) return;
  const AchievementManager& manager = AchievementManager::Instance();
  const AchievementType type = Kinds()[index];
  const int wins = m_wins[type];
  const auto& cell = Parts().Cups[index];
  cell->New_obj.SetActive(false);
  Report("Trophy_Click", {{"countactivity_show", manager.GetAchievementEsString(type, wins)}});
  // A won cup opens its details, with the wins as drawn. An empty one explains itself only on the
  // player's own wall; on another's the tap is just reported.
  if (manager.GetCup(type, wins).level > 0) {
    UICtrlAchievementPopTips::OpenUI({.type = type, .wins = wins, .player = m_data.player});
  } else if (IsSelf()) {
    ui::UICtrlCommonTips::ShowDescriptionTips(AchievementTips::ForFirst(type),
                                              engine::RectTransform::Of(cell->Cup_btn->GetNode()));
  }
}

// ---------------------------------------------------------------- what is new

// Row by row, as far as there is something: the cups fill up together, then their points fly one after another.
Task<> WallOfCups::Replay(Wins paid, engine::CancelToken owner) {
  constexpr float kApart = 0.15f;  // seconds
  const AchievementManager& manager = AchievementManager::Instance();
  m_isReplaying = true;
  for (size_t row = 0; row < Parts().Cups.size(); row += kColumns) {
    std::vector<size_t> news;
    for (size_t i = row; i < std::min(row + kColumns, Parts().Cups.size()); ++i) {
      // ShowOwn drew new cups with the older wins and the rest with the total, so a difference
      // here marks what is still to be played. Upgrade removes the difference by drawing the
      // total.
      if (m_wins[Kinds()[i]] != manager.GetTotalProgress(Kinds()[i])) news.push_back(i);
    }
    if (news.empty()) continue;
    co_await ScrollTo(row, owner);
    std::vector<Task<>> running;
    for (size_t i : news) running.push_back(Upgrade(i, owner));
    // The upgrades are all created before the first is awaited. Awaiting each in the loop above
    // would fill the cups one by one.
    for (Task<>& upgrade : running) co_await upgrade;
    running.clear();
    for (size_t i : news) {
      // Taking the points out leaves 0 behind, so they can't fly twice. A kind that isn't in the
      // map also gives 0 and is passed over.
      const int points = std::exchange(paid[Kinds()[i]], 0);
      if (points == 0) continue;
      running.push_back(Fly(i, points, owner));
      co_await engine::Seconds(kApart);
    }
    // The next row has to wait for these flights, as it uses the same labels, one for each column.
    for (Task<>& flight : running) co_await flight;
  }
  m_isReplaying = false;
}

Task<> WallOfCups::ScrollTo(size_t index, engine::CancelToken) {
  constexpr float kSeconds = 0.35f;
  engine::ScrollRect& scroll = *Parts().ScrollView_rect;
  const float rows = float((Parts().Cups.size() - 1) / kColumns);
  // The position is 1 at the top and 0 at the bottom. Nine cups make rows 2, so index 3 goes to 1
  // - 1/2 = 0.5 and index 6 to 0. If the row is already there, the tween takes no time.
  const float from = scroll.NormalizedPosition().y, to = 1 - float(index / kColumns) / rows;
  const auto move = [&scroll](float y) { scroll.SetNormalizedPosition({0, y}); };
  co_await engine::TweenFloat(from, to, from == to ? 0 : kSeconds, move).SetTarget(&scroll);
}

// The old one fills up, and a finer one takes its place.
Task<> WallOfCups::Upgrade(size_t index, engine::CancelToken) {
  constexpr float kFill = 0.6f, kHop = 0.5f, kHeight = 0.35f;
  constexpr int kNewCup = 270;
  const auto& cell = Parts().Cups[index];
  const auto fill = [&cell](float share) { cell->ProgressBar->SetValue(share, false); };
  co_await engine::TweenFloat(cell->ProgressBar->Value(), 1, kFill, fill).SetTarget(&*cell->ProgressBar);
  // Called once the bar is full, as it sets the bar back to the share of the next level. It also
  // hides New_obj, so that has to be switched on afterwards.
  ShowCup(index, AchievementManager::Instance().GetTotalProgress(Kinds()[index]));
  cell->New_obj.SetActive(true);
  app::AudiosManager::Instance().PlayOneShot(kNewCup);
  co_await engine::TweenPunchScale(&cell->Cup_img->GetNode(), {kHeight, kHeight, 0}, kHop, 3);
}

Task<> WallOfCups::Fly(size_t index, int points, engine::CancelToken) {
  constexpr float kSeconds = 0.7f, kArch = 1.2f;
  // Cups 1 and 4 share label 1, so two rows can't fly at the same time.
  ui::SimpleTextMeshPro& label = *Parts().PointFlyRoot_tra[index % kColumns];
  const engine::Vec3 from = Parts().Cups[index]->Cup_img->GetNode().Position(),
                     to = Parts().PointBar->FlyTarget();
  label.SetString("+" + std::to_string(points));
  label.GetNode().SetActive(true);
  label.GetNode().SetPosition(from);
  // The way leads through the midpoint, pushed 1.2 aside in x. From (0, 0) to (2, 4) it passes
  // (2.2, 2).
  const std::vector<engine::Vec3> arc{{(from.x + to.x) / 2 + kArch, (from.y + to.y) / 2, from.z}, to};
  co_await engine::TweenPathWorld(&label.GetNode(), arc, kSeconds).SetEase(engine::Ease::InOutSine);
  label.GetNode().SetActive(false);
  // The bar counts the points only when the label has arrived.
  Parts().PointBar->AddGain(points);
}

// ---------------------------------------------------------------- anybody's

void OpenWallOf(const social::PlayerLeaderboardCellData& player, const std::string& from) {
  // His own row opens the page without a player, which is what makes IsSelf() true there, with the
  // point bar, the clock and the replay.
  if (player.user_id == social::OwnUserId()) {
    UICtrlAchievementInfo::OpenUI({.from = from});
    return;
  }
  UICtrlPlayerAchievementInfo::CloseUI();  // it may show another one
  UICtrlPlayerAchievementInfo::OpenUI({.from = from, .player = player});
}

void OpenWallOfMate(const social::SocialPlayer& mate, const std::string& from) {
  const social::M3UnionItem& team = *social::M3UnionInfo::Instance().team;
  social::PlayerLeaderboardCellData player;
  // Only the base part is copied from the mate. The team fields come from the player's own team,
  // and the remaining ones keep their defaults.
  static_cast<social::SocialPlayer&>(player) = mate;
  player.clan_id = team.clan_id, player.clan_name = team.clan_name, player.icon = team.icon;
  OpenWallOf(player, from);
}

}  // namespace activities
