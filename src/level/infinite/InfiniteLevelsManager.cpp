/*
 * Keeps the player's standing in a round: his cups, won levels, place in the group and the steps
 * towards gifts. The group is stored as JSON text in User, and Group() turns it into a cached,
 * ranked list that holds the player's own row. A win changes a copy of that list and puts it back
 * through StoreGroup, which also keeps the cups separately, so that an older text can't lower them
 * within the round. RefreshStage then derives step and cup from the cups. The contest page later
 * takes the gifts with TakeProgressRewards and evens out old and new values with OnContestSeen.
 */
#include "level/infinite/InfiniteLevelsManager.h"

#include <algorithm>

#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "assets/AssetManager.h"
#include "config/level/LevelFileMgr.h"
#include "config/level/LevelScriptableData.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/base/JsonFields.h"
#include "engine/base/LooseFields.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/infinite/InfiniteLevelWindows.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "rewards/RewardManager.h"
#include "social/OwnUserId.h"
#include "ui/popups/AutoPopUIManager.h"

namespace level {

using core::EventDispatcher;
using player::User;
using ui::AutoPopUIManager;
using enum ui::UIPopDefinitionEnum;

namespace {
const auto& Steps() { return config::GameTable::InfiniteLevelProgressRewardTableAsset.Rows(); }
}  // namespace

InfiniteLevelsManager::InfiniteLevelsManager() {
  boosters::BuffSystemManager::Instance().Register(*this);
  EventDispatcher::AddListener(app::event::OnApplicationBackToGame,
                               engine::On<&InfiniteLevelsManager::OnBackToGame>(this));
}

// ---------------------------------------------------------------- levels

bool InfiniteLevelsManager::IsInfiniteLevel() {
  return IsInfiniteLevelNumber(LevelManager::Instance().CurrentLevelScriptable().OpenLevel);
}

// A win is worth one cup before boosters. Outside these levels, or once the time of the round is
// up, it is worth none.
int InfiniteLevelsManager::GetCurCollectScore() const {
  const bool isCounted = IsInfiniteLevel() && GetInfiniteLevelRemainTime() > 0;
  return isCounted ? boosters::BuffSystemManager::GetFinalCollectCount(*this, 1).count : 0;
}

// A newer version of the game may have more of them.
static bool IsHere(int level) {
  // The file is named by the number without the offset, so the offset is taken off before asking
  // whether the level exists here.
  return IsInfiniteLevelNumber(level) &&
         assets::AssetManager::IsValidAsset_Level(
             config::LevelFileMgr::Instance().GetLevelFileName(level - INFINITE_LEVEL_OFFSET));
}

// Of the round; where it has none that can be played, of the usual ones. After the last comes the first.
int InfiniteLevelsManager::GetCurLevelNumber() const {
  std::vector<int> levels;
  engine::Guarded("levels of the round", [&] {
    const std::string text = User::Instance().InfiniteLevelLevels;
    if (!text.empty()) engine::ReadLoosely(engine::Json::Parse(text), levels);
  });
  // The number of won levels picks the next one and wraps around. With 5 levels and 12 wins the
  // index is 2, the third level. The usual table is looked up by numbers from 1, hence the + 1
  // there. Both sizes are checked for zero before the modulo, and 0 comes back if no level is
  // found.
  const size_t won = size_t(Self().current_level);
  if (!levels.empty() && IsHere(levels[won % levels.size()])) return levels[won % levels.size()];
  const auto& usual = config::GameTable::InfiniteLevelDefaultLevelTableAsset;
  const auto* row = usual.Rows().empty() ? nullptr : usual.Lookup(int(won % usual.Rows().size()) + 1);
  return row ? row->LevelNumber : 0;
}

std::optional<config::LevelDifficulty> InfiniteLevelsManager::DifficultyOfNext() {
  using config::GlobalTableID;
  using config::LevelDifficulty;
  constexpr int kNever = -1;
  const auto& settings = config::GameTable::GlobalConfigAsset;
  const int hard = settings.Param(GlobalTableID::InfiniteLevel_Hard, kNever),
            superHard = settings.Param(GlobalTableID::InfiniteLevel_SuperHard, kNever);
  if (hard == kNever && superHard == kNever) return {};
  // Only the last digit counts: with hard set to 5, levels 5, 15 and 25 are hard. A setting that
  // is absent stays -1, which no digit equals, and hard wins if both settings name the same digit.
  const int digit = RankLevel() % 10;
  return digit == hard        ? LevelDifficulty::Hard
         : digit == superHard ? LevelDifficulty::SuperHard
                              : LevelDifficulty::Default;
}

// After the round's end levels go on, without cups.
void InfiniteLevelsManager::OnLevelEnds(activities::LevelEnd end) {
  if (end != activities::LevelEnd::Won || !IsInfiniteLevel() || !IsOpen()) return;
  // A copy, since the cached list is shared and only StoreGroup should replace what is stored.
  // Group() adds the player's row if it is absent, so the search below finds it.
  Players group = Group();
  const auto self = std::ranges::find(group, Self().user_id, &InfiniteLevelUserData::user_id);
  m_wonCups = GetCurCollectScore();
  // The level counts even if it brought no cups.
  self->current_level += 1;
  self->current_badge += m_wonCups;
  // Stored before RefreshStage, which reads the cups back through Self(). After the move, self
  // must not be used any more.
  StoreGroup(std::move(group));
  RefreshStage(true);
  Ask();
}

// The cups fly to their button. A finer one is worth a look at the contest.
void InfiniteLevelsManager::ShowWhatWasWon() {
  RefreshStage(false);
  // The exchange clears the won cups, so they fly once, however often this is called.
  if (const int cups = std::exchange(m_wonCups, 0); cups > 0)
    AutoPopUIManager::Instance().OpenUI<UICtrlInfiniteLevelAnim>(MAIN_INFINITELEVEL_CUPS_FLY, {cups});
  if (Data().OldStage < Data().CurStage && !NeedsBtnGuide()) OpenContest();
}

// ---------------------------------------------------------------- the group

// Who only draws level doesn't overtake.
static void Rank(InfiniteLevelsManager::Players& group) {
  // Both sorts are stable, so the second keeps the order of the first among equal cups. If the
  // first and second both have 5 cups, they keep their places; with 6 the second moves up. Ranks
  // are then numbered from 1 without gaps.
  std::ranges::stable_sort(group, {}, &InfiniteLevelUserData::rank);
  std::ranges::stable_sort(group, std::greater(), &InfiniteLevelUserData::current_badge);
  for (size_t i = 0; i < group.size(); ++i) group[i].rank = int(i) + 1;
}

static InfiniteLevelsManager::Players Parse(const std::string& text) {
  InfiniteLevelsManager::Players group;
  if (!text.empty())
    engine::Guarded("infinite levels", [&] { engine::FromJson(engine::Json::Parse(text, "group"), group); });
  return group;
}

static InfiniteLevelUserData& OwnIn(InfiniteLevelsManager::Players& group, const std::string& id) {
  const auto own = std::ranges::find(group, id, &InfiniteLevelUserData::user_id);
  if (own != group.end()) return *own;
  // Adding the row here is what lets Self() and OnLevelEnds search for the player without checking
  // the result. The new row may move the others in memory, so references taken earlier don't
  // survive it.
  group.emplace_back().user_id = id;
  return group.back();
}

// As it was told last, with what the player has won elsewhere. One that can't be read is begun anew.
const InfiniteLevelsManager::Players& InfiniteLevelsManager::Group() const {
  const std::string text = User::Instance().InfiniteLevelPlayerGroupRank;
  const std::string& id = social::OwnUserId();
  const bool isKnown = !m_group.empty() && text == m_groupText && id == m_ownId;
  // Cups kept from another round count as none.
  const int cups = Data().CupsRound == User::Instance().InfiniteLevelTotalRound ? Data().Cups.Get() : 0;
  // The cache holds only while text and player are the same and the own row isn't behind the kept
  // cups.
  if (isKnown && OwnIn(m_group, id).current_badge >= cups) return m_group;
  m_group = Parse(text);
  for (InfiniteLevelUserData& player : m_group) {
    // Without the id, OwnIn would not find this row and would add a second one for the same
    // player.
    if (player.user_id.empty()) player.user_id = id;  // he had none yet
  }
  // The higher count wins: 4 cups in the text and 6 kept ones give 6, while 8 in the text stay 8.
  // The list is ranked afterwards because the player may have risen.
  if (InfiniteLevelUserData& own = OwnIn(m_group, id); own.current_badge < cups) {
    own.current_badge = cups;
    own.current_level = Data().Levels;
  }
  Rank(m_group);
  m_groupText = text;
  m_ownId = id;
  return m_group;
}

void InfiniteLevelsManager::StoreGroup(Players group) {
  Rank(group);
  const InfiniteLevelUserData& own = OwnIn(group, social::OwnUserId());
  // Cups, levels and round are kept together, as Group() trusts the cups only for the round they
  // were won in. All of it is written before the event, so listeners find the new state.
  Data().Cups = own.current_badge;
  Data().Levels = own.current_level;
  Data().CupsRound = User::Instance().InfiniteLevelTotalRound.Get();
  User::Instance().InfiniteLevelPlayerGroupRank = engine::ToJson(group).Dump();
  EventDispatcher::Notify(event::OnInfiniteLevelRankChange);
}

const InfiniteLevelUserData& InfiniteLevelsManager::Self() const {
  const Players& group = Group();
  // Group() must run first: it sets m_ownId and makes sure the row is there. The reference lasts
  // only until the list is rebuilt.
  return *std::ranges::find(group, m_ownId, &InfiniteLevelUserData::user_id);
}

InfiniteLevelsManager::Players InfiniteLevelsManager::EndedGroup() const { return Parse(Data().EndedGroup); }

int InfiniteLevelsManager::TakeFormerRank() {
  // Returns the rank of the last call and remembers the present one. After 5, a rank of 3 returns
  // 5, and the next call returns 3. With no former rank the present one is returned, so there is
  // no change to show.
  const int former = std::exchange(m_formerRank, Self().rank);
  return former > 0 ? former : m_formerRank;
}

void InfiniteLevelsManager::OnButtonTapped() {
  Report("InfiniteLevel_RankClick", {"event_loop", "group", "first_rank", "server_event_loop"});
  OpenContest();
}

void InfiniteLevelsManager::OpenContest() {
  AutoPopUIManager::Instance().OpenUI<UICtrlInfiniteLevelContest>(MAIN_INFINITELEVEL_CONTEST);
}

int InfiniteLevelsManager::PrizeOf(int place) {
  const auto* row = config::GameTable::InfiniteLevelContestRewardTableAsset.Lookup(place);
  // An A anywhere in the group's name chooses the first column, as in "156_A_3". A place without a
  // row brings 0.
  const bool isBetter = User::Instance().InfiniteLevelUserGroupName->find('A') != std::string::npos;
  return !row ? 0 : isBetter ? row->RewardGroupA : row->RewardGroupB;
}

// ---------------------------------------------------------------- cups and gifts

InfiniteLevelsManager::Step InfiniteLevelsManager::StepOf(int cups) {
  // Takes off whole steps until the rest no longer fills one. With steps of 10 and 20, 15 cups are
  // step 2 with 5 of 20, and exactly 10 cups are step 2 with 0. Past the last step only the id is
  // set, one above the number of steps.
  for (const auto& row : Steps()) {
    if (cups < row.Score) return {.id = row.id, .score = cups, .of = row.Score, .reward = row.Reward};
    cups -= row.Score;
  }
  return {.id = int(Steps().size()) + 1};
}

int InfiniteLevelsManager::StageOf(int cups) {
  int stage = 1;
  for (const auto& row : Steps()) {
    // A step counts only when it is filled, and only one without a gift raises the stage. With 10
    // for a gift and 20 for a cup, 29 cups are stage 1 and 30 are stage 2.
    if ((cups -= row.Score) < 0) break;
    stage += row.Reward < 1;
  }
  return stage;
}

// The server may not have heard of the last wins. What they have reached is the player's all the same.
void InfiniteLevelsManager::RefreshStage(bool isWon) {
  const int cups = Self().current_badge, reached = StepOf(cups).id;
  // One report for each step entered: from level 3 to 5 these are 4 and 5. It has to run before
  // the level is raised below, since that is where it starts.
  for (int step = Data().RealProgressRewardLv + 1; isWon && step <= reached; ++step) {
    analytics::Parameters values{{"reward_id", std::to_string(step)}};
    for (const char* name : {"level_number", "server_event_loop"}) values.emplace_back(name, ValueOf(name));
    analytics::Report("InfiniteLevel_Up", values);
  }
  // The level only rises here, so a lower count of cups doesn't lock steps again. The stage simply
  // follows the cups.
  if (reached > Data().RealProgressRewardLv) Data().RealProgressRewardLv = reached;
  Data().CurStage = StageOf(cups);
  EventDispatcher::Notify(event::OnInfiniteLevelRewardCountChange);
}

int InfiniteLevelsManager::GetCanClaimProgressRewardCount() {
  // Counts steps that are done but not yet taken, those without a gift included. The real level is
  // still in progress, so 3 and 5 leave two, steps 3 and 4.
  return std::max(Data().RealProgressRewardLv - Data().OldProgressRewardLv, 0);
}

rewards::RewardList InfiniteLevelsManager::TakeProgressRewards() {
  rewards::RewardList won;
  while (Data().OldProgressRewardLv < Data().RealProgressRewardLv) {
    const int id = Data().OldProgressRewardLv;
    // Moved on before the reward is sent, so a step is passed once, even if it has no row or no
    // gift.
    Data().OldProgressRewardLv = id + 1;
    const auto* row = config::GameTable::InfiniteLevelProgressRewardTableAsset.Lookup(id);
    if (!row || row->Reward < 1) continue;
    const auto given =
        rewards::RewardManager::Instance().SendReward(row->Reward, "InfiniteLevel", {.delay = true});
    won.insert(won.end(), given.begin(), given.end());
  }
  return won;
}

void InfiniteLevelsManager::OnContestSeen() {
  // Compared before OldStage is overwritten below, after which no rise could be seen.
  if (Data().CurStage > Data().OldStage)
    Report("InfiniteLevel_Crown_Up", {"log_type", "level_number", "server_event_loop"});
  // Score, stage and rank kept here are where the next opening of the contest starts its counting
  // and climbing.
  Data().LastScore = Self().current_badge;
  Data().OldStage = Data().CurStage.Get();
  User::Instance().InfiniteLevelLastOpenContestRank = Self().rank;
  EventDispatcher::Notify(event::OnInfiniteLevelRewardCountChange);
}

// ---------------------------------------------------------------- reports

// Of his group's name, "156_A_3", the letter.
static std::string ShortName(const std::string& group) {
  const size_t first = group.find('_');
  if (first == std::string::npos) return "A";
  // In "156_A_3" the underscores stand at 3 and 5, which leaves one character, "A". With a single
  // underscore the length becomes huge and substr takes all that follows it.
  return group.substr(first + 1, group.find('_', first + 1) - first - 1);
}

static std::string ScoresOf(const InfiniteLevelsManager::Players& group) {
  constexpr std::pair<std::string_view, const char*> kLetters[] = {
      {"player", "T"}, {"robot_A", "A"}, {"robot_B", "B"}, {"robot_C", "C"}, {"fake", "F"}};
  std::string text;
  for (const InfiniteLevelUserData& player : group) {
    const auto letter =
        std::ranges::find(kLetters, player.type, &std::pair<std::string_view, const char*>::first);
    if (letter != std::end(kLetters)) text += letter->second;
    // Players are joined in order of rank, such as "T12|A9|". A type that isn't in the table adds
    // its number without a letter.
    text += std::to_string(player.current_badge) + "|";
  }
  return text;
}

std::string InfiniteLevelsManager::ValueOf(std::string_view name) const {
  const User& user = User::Instance();
  const auto players = std::ranges::count(Group(), "player", &InfiniteLevelUserData::type);
  if (name == "infiniteLevel_enter_page_from")
    return user.InfiniteLevelIsPopNotice ? "area_complete_after" : "area_complete";
  if (name == "group") return ShortName(user.InfiniteLevelUserGroupName);
  if (name == "player_state_score") return ScoresOf(Group());
  if (name == "log_type") return Data().CurStage == 2 ? "crown_green" : "crown_purple";
  // Any name not listed, "level_number" among them, gives the count of won levels, while
  // "stage_number" is one more, the level that comes next.
  const int64_t value = name == "event_loop"          ? user.InfiniteLevelUserRound.Get()
                        : name == "server_event_loop" ? user.InfiniteLevelTotalRound.Get()
                        : name == "first_rank"        ? user.InfiniteLevelFirstRank.Get()
                        : name == "badge_number"      ? Self().current_badge
                        : name == "rank"              ? Self().rank
                        : name == "player_count"      ? players
                        : name == "robot_count"       ? int64_t(Group().size()) - players
                        : name == "stage_number"      ? Self().current_level + 1
                                                      : Self().current_level;
  return std::to_string(value);
}

void InfiniteLevelsManager::Report(const char* event, std::initializer_list<const char*> names) const {
  analytics::Parameters values;
  for (const char* name : names) values.emplace_back(name, ValueOf(name));
  analytics::Report(event, values);
}

}  // namespace level
