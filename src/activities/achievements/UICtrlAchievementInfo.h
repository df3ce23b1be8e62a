#pragma once
// A player and his wall of cups. On his own, with the points that they have brought: what is new since he looked last
// is filled up before his eyes, and its points fly to their bar. He has them before they fly.
//
//   UICtrlAchievementInfo::OpenUI({.from = "avatar"});
//   OpenWallOf(row, "view_leaderboard");            // anybody's, his own, too
#include "activities/achievements/AchievementManager.h"
#include "activities/achievements/UIItemAchievementPointBar.h"
#include "events/levelstreak/UIItemLevelStreak.h"
#include "home/profile/UIItemName.h"
#include "social/friends/UIItemFriendState.h"
#include "ui/core/UICtrlBaseClock.h"

namespace home {
class UIItemCommonHead;
}

namespace activities {

struct AchievementInfoData {
  std::string from;                                         // for reports
  std::optional<social::PlayerLeaderboardCellData> player;  // none: the player himself
};

struct UIViewAchievementBaseInfoCell : ui::PartGroup {
  BUTTONS(Cup_btn);
  IMAGES(Cup_img);
  NODES(New_obj, Lock_obj, ProgressNode_tra, TotalProgressNode_tra);
  PARTS(ui::ProgressBar, ProgressBar);
  TEXTS(EventName_txt, Progress_txt, Point_txt, TotalProgress_txt);
};

struct UIViewAchievementInfo : ui::UIViewBase {
  CLOSE_BUTTONS(Close_btn);
  NODES(ClockRootTransform, PlayerHeadRoot_tra, TeamInfoRoot_tra);
  NODES(HeadGreenPoint);  // there are new looks
  PARTS(home::UIItemName, NameItem);
  PARTS(social::UIItemFriendState, FriendState);  // of anybody else
  TEXTS(PlayerLevel_txt, TeamName_txt);
  NODES(EndlessLevelRoot_tra);  // cups of the levels that never end
  TEXTS(PlayerEndlessLevel_txt_simple);
  PARTS(events::UIItemLevelStreak, LevelStreakItem);  // the player's own
  IMAGES(TeamBadgeIcon_img);
  BUTTONS(Edit_PlayerIcon_btn, View_Team_btn, Instruction_btn);
  PARTS(UIItemAchievementPointBar, PointBar);
  PARTS(engine::ScrollRect, ScrollView_rect);
  LIST_OF(UIViewAchievementBaseInfoCell, Cups);  // in the order of AchievementShowList
  NODES(Buffering_obj);
  TEXTS(FunctionClose_txt);                          // why there are none
  LIST_OF(ui::SimpleTextMeshPro, PointFlyRoot_tra);  // on their way: one for each cup of a row
};

class WallOfCups : public ui::Shows<AchievementInfoData, ui::UICtrlBaseClock> {
 private:
  using Wins = AchievementManager::Wins;
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;

  UIViewAchievementInfo& Parts() const { return static_cast<UIViewAchievementInfo&>(*View()); }
  bool IsSelf() const { return !m_data.player; }
  social::PlayerLeaderboardCellData Player() const;
  void ShowPlayer();
  void ShowDots();
  void ShowWins(int cups);
  void Say(int textId);  // in place of the cups; 0: they are there

  // --- the cups ---
  engine::Task<> ShowOwn(engine::CancelToken owner);
  engine::Task<> ShowOther(engine::CancelToken);
  void ShowWhereRulesAre();
  void ReportShown() const;
  void ShowCup(size_t index, int wins);
  void OnClickCup(size_t index);

  // --- what is new ---
  engine::Task<> Replay(Wins paid, engine::CancelToken owner);
  engine::Task<> ScrollTo(size_t index, engine::CancelToken);
  engine::Task<> Upgrade(size_t index, engine::CancelToken);
  engine::Task<> Fly(size_t index, int points, engine::CancelToken);

  engine::Ref<home::UIItemCommonHead> m_head;
  Wins m_wins;  // as they are shown
  bool m_isReplaying = false;
};

class UICtrlAchievementInfo
    : public ui::UICtrlBase<UICtrlAchievementInfo, UIViewAchievementInfo, WallOfCups> {};
class UICtrlPlayerAchievementInfo
    : public ui::UICtrlBase<UICtrlPlayerAchievementInfo, UIViewAchievementInfo, WallOfCups> {};

void OpenWallOf(const social::PlayerLeaderboardCellData& player, const std::string& from);
void OpenWallOfMate(const social::SocialPlayer& mate, const std::string& from);  // of the player's own team

}  // namespace activities
