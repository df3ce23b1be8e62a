/*
 * Runs the streak cup: joining, points, gifts on the way, places and the final prize. A won level
 * reaches TryJoin through CollectedInLevel, and Begin then fills Cup() with the field. AddOwnScore
 * and OnLevelEnds change the player's entry and hand over to Drive, which lets the robot engine
 * play up to now and stores the ranking. Decide closes the race and leaves the last gifts for
 * ShowPrize. Cup() holds one run and is replaced in OnNewRun; Player() carries gear and counters
 * between runs. The player is entry 0 of PlayerDatas.
 */
#include "events/oneshot/OneShotManager.h"

#include "activities/achievements/AchievementManager.h"
#include "activities/missions/MissionType.h"
#include "analytics/Report.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/names/CommonSourceAlias.h"
#include "engine/base/Format.h"
#include "events/oneshot/OneShotTable.h"
#include "events/oneshot/OneShotWindows.h"
#include "home/GameEntryManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/ui/PrizeBox.h"
#include "rewards/ui/RewardWindows.h"
#include "social/OwnUserId.h"

namespace events {

using config::GameTable::OneShotRewardTableAsset;
using player::User;
using enum ui::UIPopDefinitionEnum;

namespace {

// By places: up to which one, and the picture of the box.
struct PrizeBand {
  // Inclusive, and must rise from entry to entry, as PrizeBandOf stops at the first one that isn't
  // passed.
  int lastPlace;
  const char* box;
};
constexpr PrizeBand kPrizes[] = {
    {1, "race_box_3"}, {2, "race_box_2"}, {3, "race_box_1"}, {5, "race_box_4"}, {20, "race_box_5"}};
// The ids follow the order of kPrizes: place 1 reads 114, place 4 reads 117, place 6 reads 118. A
// band put in between shifts the ids of those behind it.
constexpr int kFirstPrize = 114;  // in the table of whole numbers

size_t PrizeBandOf(int place) {
  // Place 4 is beyond 1, 2 and 3 and stops at band 3. A place beyond 20 stays in the last band, so
  // the index fits kPrizes.
  size_t band = 0;
  while (band + 1 < std::size(kPrizes) && place > kPrizes[band].lastPlace) ++band;
  return band;
}

}  // namespace

OneShotManager::OneShotManager()
    : RaceEvent({.ActivityID = 31,
                 .ActivityName = "oneshot",
                 .IconType = home::enIconType::enOneShot,
                 .HotfixGroups = {"oneshot"},
                 .Page = PageOf<UICtrlOneShotOpen>(MAIN_ONE_SHOT_OPEN)},
                {.Table = PageOf<UICtrlOneShotList>(MAIN_ONE_SHOT_LIST),
                 .ResultPop = ONE_SHOT_SETTLE_MAIN,
                 .FromWay = core::CommonSourceAlias::OneShot,
                 .TitleText = 918800}) {
  core::EventDispatcher::AddListener(player::event::OnAppTimeUpdateSuccess,
                                     engine::On<&OneShotManager::OnTimeKnown>(this));
}

// A copy: changes to the player go through PlayerDatas.Edit(). Before a race the list is empty,
// and a default player stands in for the missing front().
OneShotPlayer OneShotManager::Self() const {
  return Cup().PlayerDatas->empty() ? OneShotPlayer() : Cup().PlayerDatas->front();
}

// ---------------------------------------------------------------- its times

// Nobody begins in its last hours.
bool OneShotManager::IsOpen() {
  // The limit holds for those who haven't joined; a race that runs stays open to its end.
  return RaceEvent::IsOpen() && (Step() != RaceStep::Waiting || RemainTime() > IconHideTime);
}

// What flies to the icon counts once it has landed.
int OneShotManager::RedPointCount() {
  if (Step() != RaceStep::Running) return RaceEvent::RedPointCount();
  // With a Score of 30 and 10 points still in flight, the gifts are counted as for 20.
  return int(TrackOf(Cup().Score - CurrentCollectNum()).due.size());
}

void OneShotManager::OnNewRun() {
  Data().TempData = std::make_shared<OneShotTempData>();
  FireOnPage = 0;
}

// What burned before the game was closed isn't news.
void OneShotManager::OnReady() {
  // Both pages and fire start equal, so the table has no growth to play until the streak changes
  // again.
  FireOnPage = SelfFactorIndex();
  OnTimeKnown();  // at a start it was before the tables were there
  RaceEvent::OnReady();
}

double OneShotManager::Elapsed() const {
  // Counted from the opening of the event, not from the join, and held within its length even if
  // the clock is off.
  return std::clamp<double>(double(Now() - Cup().OpenedAt), 0, Cup().TotalSeconds);
}

void OneShotManager::ReportPage(const char* pageFrom) {
  Cup().ShowRedPointFlag = false;
  if (Step() == RaceStep::Waiting) {
    Player().FirstUnlockOpenFlag = false;
    return Report("OneShot_Open_Show", {{"page_from", pageFrom}});
  }
  // From here on AddOwnScore no longer takes a win for the first one, and opens the table by the
  // daily rule.
  Player().NeedFirstForcePopRankFlag = false;
  Report("OneShot_Show", {{"oneshot_rank", std::to_string(PlaceOf(0))},
                          {"oneshot_number", std::to_string(Self().Score)},
                          {"level_number", std::to_string(Cup().PassLevelNum)}});
}

void OneShotManager::Report(const char* name, std::vector<std::pair<std::string, std::string>> values) const {
  const auto flag = [](bool isSet) { return std::string(isSet ? "True" : "False"); };
  // The two engines measure difficulty differently: the new robots by tier, the others by gear,
  // which is sent from 1 instead of 0.
  values.emplace_back("oneshot_level",
                      std::to_string(HasNewRobots() ? Cup().BotDeltaState->TierId : Player().GearIndex + 1));
  values.emplace_back("oneshot_ratio", std::to_string(Cup().OneShot_Ratio));
  values.emplace_back("oneshot_follow", flag(Cup().OneShot_Robot_Switch));
  values.emplace_back("oneshot_process_rewards", flag(true));
  values.emplace_back("oneshot_rewards_level", std::to_string(Cup().ProgressRewardLevelIndex));
  values.emplace_back("event_loop", std::to_string(Record().OpenLoop()));
  values.emplace_back("personal_event_loop", std::to_string(Player().OpenTimes));
  analytics::Report(name, {values.begin(), values.end()});
}

// ---------------------------------------------------------------- the fire

std::span<const int> OneShotManager::WinCountScoreFactor() const {
  static constexpr int kUsual[] = {1, 2, 4, 6, 10}, kSteep[] = {1, 5, 10, 20, 100};
  constexpr int kSteepRatio = 100;
  // A joined race keeps the ratio that Begin stored, so a changed setting can't alter the factors
  // midway. Before that the current setting is shown.
  const int ratio = Cup().IsJoin ? Cup().OneShot_Ratio.Get() : Poster_OneShot::Instance().GetOneShotRatio();
  return ratio == kSteepRatio ? kSteep : kUsual;
}

int OneShotManager::SelfFactorIndex() const {
  // The streak may outgrow the table: with five factors, 7 wins in a row still give index 4, the
  // last one.
  return std::clamp(Self().WinCount, 0, int(WinCountScoreFactor().size()) - 1);
}

// ---------------------------------------------------------------- gifts on the way

int OneShotManager::NeedOf(int gift) {
  const auto& gifts = OneShotRewardTableAsset.Rows();
  // The 0 behind the last gift is what ends the loop in TrackOf and makes IsAllWon true.
  return gift < int(gifts.size()) ? gifts[size_t(gift)].Score1 : 0;
}

OneShotTrack OneShotManager::TrackSeen() const {
  // TakeGifts writes both values, so this is the state it left behind, whatever was won since.
  const int gift = Cup().ProgressRewardLevelIndex;
  return {gift, Cup().LastScore, NeedOf(gift)};
}

// Points count from the last gift taken, not from the start of the race. If the next gifts need 10
// and 20, 35 points make both due, and 5 remain toward the third. Nothing is stored here;
// TakeGifts does that.
OneShotTrack OneShotManager::TrackOf(int points) {
  OneShotTrack track{Cup().ProgressRewardLevelIndex, points, 0};
  while ((track.need = NeedOf(track.gift)) > 0 && track.score >= track.need) {
    track.score -= track.need;
    track.due.push_back(OneShotRewardTableAsset.Rows()[size_t(track.gift++)].RewardId);
  }
  return track;
}

rewards::RewardList OneShotManager::TakeGifts(const char* fromWay) {
  // Worked out before the writes below, since Track reads the same Score and gift index. Score
  // keeps just the rest, so a second call finds nothing due; the race total is in the player's
  // entry and stays.
  const OneShotTrack track = Track();
  Cup().Score = Cup().LastScore = track.score;
  Cup().ProgressRewardLevelIndex = track.gift;
  rewards::RewardList given;
  for (int bundle : track.due) {
    const auto gift = rewards::RewardManager::Instance().SendReward(bundle, fromWay, {.delay = true});
    given.insert(given.end(), gift.begin(), gift.end());
  }
  return given;
}

// ---------------------------------------------------------------- the race

PlacePrize OneShotManager::PrizeOf(int place) const {
  const size_t band = PrizeBandOf(place);
  const auto id = config::GlobalTableID(kFirstPrize + int(band));
  return {config::GameTable::GlobalConfigAsset.Param(id, 0), kPrizes[band].box};
}

// The first level that is won while it is open.
void OneShotManager::TryJoin() {
  const bool mayJoin =
      Step() == RaceStep::Waiting && State() == ActivityState::ON && RemainTime() > IconHideTime;
  // The start is tied to real time, so without a network or a valid clock the win joins nothing,
  // and a later one can.
  if (mayJoin && core::Utils::IsNetworkState() && User::Instance().AppTimeIsValid) Begin(Now());
}

void OneShotManager::Begin(int64_t now) {
  constexpr int kFarPlayer = 46;
  // OnNewRun throws the old Cup() away, and the start of the level that was just won with it. It
  // is put back below, so AddOwnScore can time that level.
  const int64_t levelStart = Cup().LevelStart;
  OnNewRun();
  OneShotTempData& race = Cup();
  // Just for the first cup; later ones go by the gear that Decide has left.
  if (Player().OpenTimes == 0) Player().GearIndex = User::Instance().MaxLevel > kFarPlayer ? 1 : 0;
  ++Player().OpenTimes;
  const double passed = std::max(0.0, Schedule().GetPassedTimeInSeconds());
  // Set back to the opening: who joins an hour into the event starts with Elapsed() at 3600. This
  // and TotalSeconds must be set before Elapsed() is asked for the field below.
  race.OpenedAt = now - int64_t(passed);
  race.TotalSeconds = int(Schedule().GetTotalTimeInSeconds());
  race.JoinTime = int(passed);
  race.LevelStart = levelStart;
  race.OneShot_Ratio = Poster_OneShot::Instance().GetOneShotRatio();
  {
    auto players = race.PlayerDatas.Edit();
    // The player goes in first and gets index 0, which Self, PlaceOf(0) and AddOwnScore rely on.
    // The robots follow, with ids "0", "1" and so on, one less than their index.
    players->push_back({.Info = {.UserId = social::OwnUserId()}});
    for (RacerFace& face : RacerFace::Draw(NEW_BOT_COUNT)) {
      face.UserId = std::to_string(players->size() - 1);
      players->push_back({.Info = std::move(face)});
    }
    const OneShotRace field{
        race, *players, WinCountScoreFactor(), Player().GearIndex, Elapsed(), double(race.TotalSeconds)};
    // The new engine may refuse by returning false; then the legacy one sets up the same field.
    // The choice is stored, so Drive and DrivenUntil stay with one engine for the whole race.
    const bool isNew = Poster_OneShot::Instance().EnableNewRobot() && m_bots.OnActivityJoin(field);
    Player().EngineKind = int(isNew ? RobotEngineKind::Bots : RobotEngineKind::Legacy);
    if (!isNew) m_legacyRobots.OnActivityJoin(field);
  }
  race.IsJoin = true;
  Report("OneShot_Start", {});
}

double OneShotManager::DrivenUntil() const {
  return HasNewRobots() ? Cup().BotDeltaState->LastElapsed : Cup().OfflineStartTime.Get();
}

// By a date that was ahead once they would play to the end. So until the time is known they stay where they were.
double OneShotManager::ElapsedForRobots() const {
  // While the time is unknown the difference in UpdateRobot is 0, which is below its minute, so
  // nobody moves.
  return User::Instance().AppTimeIsValid ? Elapsed() : DrivenUntil();
}

// Not twice in a minute: they would take the first time for a pause of his, and the second one for its end.
void OneShotManager::UpdateRobot() {
  constexpr double kBetween = 60;
  // Wins and losses don't pass here: they call Drive directly and count at once.
  if (std::abs(ElapsedForRobots() - DrivenUntil()) >= kBetween) Drive(PlayerEventKind::Online);
}

void OneShotManager::OnTimeKnown() {
  if (!IsRacing()) return;
  UpdateRobot();
  core::EventDispatcher::Notify(event::OnRaceChanged);
}

// The caller writes the player's new score or streak first, as the engine gets the list as it
// stands.
void OneShotManager::Drive(PlayerEventKind event) {
  if (!IsRacing()) return;
  IRobotEngine& engine = HasNewRobots() ? static_cast<IRobotEngine&>(m_bots) : m_legacyRobots;
  {
    auto players = Cup().PlayerDatas.Edit();
    engine.Drive({Cup(), *players, WinCountScoreFactor(), Player().GearIndex, ElapsedForRobots(),
                  double(Cup().TotalSeconds), boosters::BuffSystemManager::Instance().HasValidBuff()},
                 event);
  }
  // Taken after the engine has moved the scores; before, it would store the old order.
  std::vector<std::string> ids;
  for (int racer : Places()) ids.push_back(Cup().PlayerDatas->at(size_t(racer)).Info.UserId);
  Cup().PlayerRank = std::move(ids);
}

std::vector<Racer> OneShotManager::Field() const {
  std::vector<Racer> field;
  // Same order as PlayerDatas, so a racer's index here also finds the entry in LooksOf and Drive.
  for (const OneShotPlayer& racer : Cup().PlayerDatas.Get()) field.push_back({.score = racer.Score});
  return field;
}

social::PlayerLeaderboardCellData OneShotManager::LooksOf(int racer) const {
  return Cup().PlayerDatas->at(size_t(racer)).Info.Looks();
}

// The others play on until the end. Three of the best make the next cup harder; two in a row below the fifth place
// make it easier.
void OneShotManager::Decide(const std::vector<int>& /*places*/) {
  constexpr int kStrongest = 3, kHarder = 3, kSame = 5, kEasierAfter = 2;
  // This can still move scores, so place and order are asked anew below and the passed places are
  // left aside.
  UpdateRobot();
  const int place = PlaceOf(0);
  std::vector<std::pair<std::string, std::string>> values{
      {"oneshot_rank", std::to_string(place)},
      {"oneshot_number", std::to_string(Self().Score)},
      {"level_number", std::to_string(Cup().PassLevelNum)},
      {"max_streak_num", std::to_string(Cup().MaxStreakNum)}};
  const std::vector<Racer> field = Field();
  const std::vector<int> places = Places();
  for (size_t i = 0; i < std::min<size_t>(3, places.size()); ++i)
    values.emplace_back(engine::Format("oneshot_number{}", i + 1),
                        std::to_string(field[size_t(places[i])].score));
  // Sent before the gear changes, so the level in it is the one that was played.
  Report("OneShot_Finish", std::move(values));

  // Places 4 and 5 keep the gear and reset the count. From gear 2, an 8th place leaves 2, a second
  // in a row gives 1, a third gives 0, as the count runs on. A place up to 3 sets it to 0, so one
  // cup can't both raise and lower the gear.
  const int outside = place > kSame ? Player().RoundsOutsideTopFive + 1 : 0, gear = Player().GearIndex;
  Player().RoundsOutsideTopFive = outside;
  if (place <= kHarder) Player().GearIndex = std::min(gear + 1, kStrongest);
  if (outside >= kEasierAfter) Player().GearIndex = std::max(gear - 1, 0);

  if (place <= kHarder) AchievementManager::Instance().TryAddProgress(AchievementType::OneShot);

  // Gifts reached but not yet taken on the table page are given now, and kept for ShowPrize to
  // show with the prize.
  Data().giftsAtEnd = TakeGifts(core::CommonSourceAlias::OneShot);
  SetResult(place, PrizeOf(place).bundle);
  Cup().IsJoin = false;
}

ui::IUICtrlBase* OneShotManager::ShowPrize(int /*prize*/, std::function<void()> then) {
  constexpr int kLastWithBox = 5, kFirst = 24407, kAmongBest = 24408, kGifts = 21672;
  const int place = PlaceOf(0);
  rewards::RewardList won = Result().given;
  std::ranges::copy(Data().giftsAtEnd.Get(), std::back_inserter(won));
  // Emptied once copied, so the same gifts aren't shown a second time.
  Data().giftsAtEnd = rewards::RewardList();
  const auto& parked = rewards::DelayRewardManager::Instance();
  rewards::UICommonRewardData shown{.RewardDataList =
                                        parked.WaitingFrom(core::CommonSourceAlias::OneShot, std::move(won))};
  // Places 1 to 5 get the window with a box, the rest a plain one.
  if (place > kLastWithBox) {
    shown.TitleStrId = kGifts;
    return rewards::UICtrlCommonReward::OpenUI(std::move(shown), std::move(then));
  }
  shown.TitleStrId = place == 1 ? kFirst : kAmongBest;
  shown.BoxLook = rewards::PrizeBox::PicturesOfGift(PrizeOf(place).box);
  return rewards::UICtrlCommonBoxReward::OpenUI(std::move(shown), std::move(then));
}

// ---------------------------------------------------------------- the player's points

void OneShotManager::OnLevelBegins() {
  if (State() != ActivityState::ON) return;
  // Noted even before the player has joined, because the level that begins now may be the one that
  // joins.
  Cup().LevelStart = Now();
  UpdateRobot();
}

void OneShotManager::OnLevelEnds(LevelEnd end) {
  if (!IsLost(end) || !IsRacing() || !home::GameEntryManager::Instance().IsOnWay()) return;
  // Before Drive, so that the engine already sees the broken streak.
  Cup().PlayerDatas.Edit()->front().WinCount = 0;
  Drive(PlayerEventKind::Lose);
  core::EventDispatcher::Notify(event::OnRaceChanged);
}

int OneShotManager::CollectedInLevel() {
  // First, so the base class finds the race already running when it counts this very win.
  TryJoin();
  return RaceEvent::CollectedInLevel();
}

// The table comes by itself after the first level ever won for a cup, and once a day when the fire is at its best.
void OneShotManager::AddOwnScore(int score, int64_t now) {
  constexpr size_t kTimesKept = 10;
  const bool isFirst = Player().NeedFirstForcePopRankFlag;
  // Not below 0, in case the clock was set back during the level.
  const int time = int(std::max<int64_t>(0, now - Cup().LevelStart));
  {
    auto players = Cup().PlayerDatas.Edit();
    // The total by which places are made; Cup().Score further down counts toward the next gift and
    // shrinks when gifts are taken. The block ends before Drive, which edits the same list itself.
    players->front().Score += score;
    ++players->front().WinCount;
    auto times = Cup().PassLevelTimes.Edit();
    times->push_back(time);
    if (times->size() > kTimesKept) times->erase(times->begin());
  }
  Cup().Score += score;
  Cup().MaxStreakNum = std::max(Cup().MaxStreakNum.Get(), Self().WinCount);
  ++Cup().PassLevelNum;
  Drive(PlayerEventKind::Pass);
  MissionType::AddValue(MissionType::OneShot, score);
  // The streak has already grown: with five factors the fourth win in a row gives index 4, and 4 +
  // 1 is 5.
  const bool isAtBest = SelfFactorIndex() + 1 == int(WinCountScoreFactor().size());
  if (!isFirst && (!isAtBest || Cup().IsDailyPopped)) return;
  auto table = ui::AutoPopUIManager::CreateConfig<UICtrlOneShotList>(MAIN_ONE_SHOT_LIST);
  // Asked by the pop-up queue, since the race may be over by the time the table's turn comes.
  table.Condition = [this] { return Step() == RaceStep::Running && HasPictures(); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(table));
}

}  // namespace events
