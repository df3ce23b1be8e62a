// The duel on another phone: it goes on as it stood.
#include "events/tennisduel/TennisDuelManager.h"
#include "records/TennisDuel.pb.h"

namespace events {

using Game::Proto::ConfTennisDuelManagerData;
using player::User;

// Copies the saved fields of the duel into the record, and Take reads back each one that is set
// here. The score of the level in play and the length of the duel are not among them.
void TennisDuelManager::Fill(ConfTennisDuelManagerData& record) {
  const User& user = User::Instance();
  record.set_queststate(user.TennisDuel_DuelState);
  record.set_starttime(user.TennisDuel_StartTime);
  record.set_eventloop(user.TennisDuel_EventLoop);
  record.set_personaleventloop(user.TennisDuel_PersonalEventLoop);
  record.set_lastenterloop(user.TennisDuel_LastPlayEventLoop);
  // Both sides go in the form that Store last wrote, so an edit that has not been stored is not in
  // the record.
  record.set_selfbaseinfo(user.TennisDuel_SelfBaseInfo);
  record.set_robotbaseinfo(user.TennisDuel_RobotBaseInfo);
  record.set_currentlevel(user.TennisDuel_CurrentLevel);
  record.set_islastloopwin(user.TennisDuel_IsLastLoopWin);
  record.set_wincount(user.TennisDuel_WinCount);
  record.set_losecount(user.TennisDuel_LoseCount);
  // The limit and the ratios must travel along, because InitLeadingValue sets them only when a
  // duel begins. One that is already running needs them for the opponent's next gain.
  record.set_leadingvalue(user.TennisDuel_LeadingValue);
  record.set_fastratio(user.TennisDuel_FastRatio);
  record.set_slowratio(user.TennisDuel_SlowRatio);
  record.set_rulesguidecompleted(user.TennisDuel_RulesGuideCompleted);
  record.set_activitystage(user.TennisDuel_ActivityStage);
  record.set_dailyretriedtimes(user.TennisDuel_DailyRetriedTimes);
  record.set_dailypopuptimes(user.TennisDuel_DailyPopupTimes);
  record.set_lastwinstage(user.TennisDuel_LastWinStage);
  record.set_currentloopstage(user.TennisDuel_CurrentLoopPassedStage);
  record.set_activityversion(user.TennisDuel_ActivityVersion);
  // This goes together with the list of levels below. Without it the other phone would adapt the
  // levels a second time in the same run.
  record.set_currounddifficultyalreadyset(user.TennisDuel_CurRoundDifficultyAlreadySet);
  record.set_todaywins(user.TennisDuelTodayWinTimes);
  // The setters replace a value but this one appends, so the record has to come in with an empty
  // list.
  for (const int level : user.TennisDuel_StageDifficultyList.Get()) record.add_stagedifficultylist(level);
}

// The record replaces the local values one by one, with no comparison of which is newer or further
// on.
void TennisDuelManager::Take(const ConfTennisDuelManagerData& record) {
  constexpr int kAllSeen = 2;
  User& user = User::Instance();
  user.TennisDuel_DuelState = record.queststate();
  user.TennisDuel_StartTime = record.starttime();
  // Round takes 0 as no length of its own and asks SecondsOfDuel instead.
  user.TennisDuel_CurRoundTotalTime = 0;  // as the settings say, which come later
  user.TennisDuel_EventLoop = record.eventloop();
  user.TennisDuel_PersonalEventLoop = record.personaleventloop();
  user.TennisDuel_LastPlayEventLoop = record.lastenterloop();
  user.TennisDuel_SelfBaseInfo = record.selfbaseinfo();
  user.TennisDuel_RobotBaseInfo = record.robotbaseinfo();
  user.TennisDuel_CurrentLevel = record.currentlevel();
  user.TennisDuel_IsLastLoopWin = record.islastloopwin();
  user.TennisDuel_WinCount = record.wincount();
  user.TennisDuel_LoseCount = record.losecount();
  user.TennisDuel_LeadingValue = record.leadingvalue();
  user.TennisDuel_FastRatio = record.fastratio();
  user.TennisDuel_SlowRatio = record.slowratio();
  user.TennisDuel_RulesGuideCompleted = record.rulesguidecompleted();
  user.TennisDuel_ActivityStage = record.activitystage();
  user.TennisDuel_DailyRetriedTimes = record.dailyretriedtimes();
  user.TennisDuel_DailyPopupTimes = record.dailypopuptimes();
  user.TennisDuel_LastWinStage = record.lastwinstage();
  user.TennisDuel_CurrentLoopPassedStage = record.currentloopstage();
  user.TennisDuel_ActivityVersion = record.activityversion();
  user.TennisDuel_CurRoundDifficultyAlreadySet = record.currounddifficultyalreadyset();
  user.TennisDuelTodayWinTimes = record.todaywins();
  user.TennisDuel_StageDifficultyList =
      std::vector<int>(record.stagedifficultylist().begin(), record.stagedifficultylist().end());
  // A start time or any win or loss proves that the player knows the game. A record with one loss
  // and an unfinished guide therefore still counts as guided, and the guide's step goes to its
  // end.
  const bool hasPlayed = record.wincount() > 0 || record.losecount() > 0 || record.starttime() > 0;
  if (hasPlayed) user.TennisDuel_RulesGuideCompleted = true;
  if (user.TennisDuel_RulesGuideCompleted) user.TennisDuel_GuideStep = kAllSeen;
  // Told last, so that those who listen find all the fields already replaced.
  core::EventDispatcher::Notify(event::OnRaceChanged);
}

}  // namespace events
