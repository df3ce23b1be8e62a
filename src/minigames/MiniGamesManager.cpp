/*
 * Decides when a small game is offered instead of a level, of which kind and at which level. The
 * counter LastPassLevelShowMini, kept with the player, drives it: each win takes one off, and at 0
 * a game is due. PrepareOffer then tries the kinds in turn and sets the controller and level id
 * that the rest of the class works with, while home asks IsShowMiniGameBtn whether to show it.
 * Once an offer is won, skipped or given up, OnNextShowMiniGame loads the counter anew, moves the
 * turn on and starts the download of the level that follows.
 */
#include "minigames/MiniGamesManager.h"

#include <algorithm>
#include <array>

#include "app/AppStateManager.h"
#include "engine/base/LooseFields.h"
#include "home/GameEntryManager.h"
#include "home/HomepageManager.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "minigames/MiniGamesPosters.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/BetweenLevels.h"

namespace minigames {

using assets::AssetManager;
using config::GameTable::MiniGamesLevelsTableAsset;
using player::User;

namespace {

constexpr const char* CHALLENGE_GAME_NAME = "challenge";
constexpr const char* GROUPNAME_BEGIN = "minigame_";

MinigameShowStrategyData Strategy() { return Poster_MinigameStrategy::Instance().GetMinigameShowStrategy(); }

// The numbers only say whether a kind takes part, so 1 and 5 mean the same, and pins always come
// before journeys. A player who came through a campaign or an ad for the challenge gets journeys
// even at 0, but not where the whole interval is null.
std::vector<MiniGameType> SetGameTypes(const engine::Json& interval) {
  std::vector<MiniGameType> types;
  if (interval.IsNull()) return types;
  const auto data = engine::ReadLoosely<MinigameLevelIntevalData>(interval);
  const User& user = User::Instance();
  if (data.pull_pins > 0) types.push_back(MiniGameType::enPullPins);
  if (data.challenge > 0 || user.CheckCampaignContainData(CHALLENGE_GAME_NAME) ||
      user.CheckAfAdContainData(CHALLENGE_GAME_NAME))
    types.push_back(MiniGameType::enConquerLevels);
  return types;
}

std::vector<int> GetMiniGameLevelList(MiniGameType type) {
  return type == MiniGameType::enPullPins
             ? Poster_MinigameContentPullpins::Instance().GetLvSequence().lv_sequence
             : Poster_MinigameContentChallenge::Instance().GetLvSequence().lv_sequence;
}

// The level that this kind goes on with; null once all are done.
const MiniGamesLevelsTableData* NextLevel(MiniGameType type) {
  if (type == MiniGameType::enNone) return nullptr;
  const std::vector<int> levels = GetMiniGameLevelList(type);
  const std::vector<int>& done = User::Instance().AllMiniGameTypeProLst;
  // The count of finished levels is the index of the next: after 4 it is levels[4], the fifth. A
  // kind without an entry yet starts at 0.
  const size_t kind = size_t(type), next = kind < done.size() ? size_t(done[kind]) : 0;
  return next < levels.size() ? MiniGamesLevelsTableAsset.Lookup(levels[next]) : nullptr;
}

// Its own, what it shares with the others of its thousand (pins, journeys or houses), and with all.
std::array<std::string, 3> GroupsOf(const MiniGamesLevelsTableData& level) {
  // Level 2003 needs "minigame_2003", "minigame_2000" and the music.
  return {GROUPNAME_BEGIN + std::to_string(level.LevelID),
          GROUPNAME_BEGIN + std::to_string(level.LevelID / 1000 * 1000), MiniGamesManager::kMusicGroup};
}
void CheckDownLoadHotfixLevel(const MiniGamesLevelsTableData& level) {
  if (!level.IsNeedHotfix) return;
  for (const std::string& group : GroupsOf(level)) AssetManager::StartDownloadGroup(group);
}

}  // namespace

// Kinds that are offered one after another.
struct MiniGamesManager::Turn {
  std::vector<MiniGameType> kinds;
  db::Pref<int>* at;
  bool isOnce;  // then it is over; else it begins anew

  // A negative saved place counts as 0. One past the end is kept, as it tells that a list which
  // runs once is used up.
  size_t Place() const { return size_t(std::max(at->Get(), 0)); }
  MiniGameType Kind() const { return Place() < kinds.size() ? kinds[Place()] : MiniGameType::enNone; }
  // This writes the player's saved place, not a copy. With two kinds and the place at 1, a list
  // that runs once goes to 2 and stays there, while the cycle returns to 0. The cycle must not be
  // empty here, since its size is the divisor; callers check that or loop over the kinds.
  void GoOn() {
    const int next = at->Get() + 1, count = int(kinds.size());
    *at = isOnce ? std::min(next, count) : next % count;
  }
};

// The take-off list comes first; once its place has reached its end, the cycle takes over with a
// place of its own. Both lists are read from the poster at each call, so the result may have no
// kinds at all.
MiniGamesManager::Turn MiniGamesManager::CurrentTurn() {
  User& user = User::Instance();
  const MinigameShowStrategyData strategy = Strategy();
  const Turn once{SetGameTypes(strategy.game_type_interval_take_off), &user.CurrentTakeOffMiniGameTypeIndex,
                  true};
  if (once.Place() < once.kinds.size()) return once;
  return {SetGameTypes(strategy.game_type_interval_cycle), &user.CurrentCycleMiniGameTypeIndex, false};
}

void MiniGamesManager::Init() {
  for (const MiniGameType type : {MiniGameType::enPullPins, MiniGameType::enConquerLevels}) {
    const MiniGamesLevelsTableData* next = NextLevel(type);
    // The return ends the loop: at most one level is fetched at the start, and pins come before
    // journeys.
    if (next && next->IsNeedHotfix) return CheckDownLoadHotfixLevel(*next);
  }
}

// Whoever had come further before there were small games begins with the first interval.
void MiniGamesManager::TryInitCurrentMiniGameInfo() {
  using home::GameEntryManager;
  User& user = User::Instance();
  if (!Poster_MinigameStrategy::Instance().Switch() ||
      GameEntryManager::Instance().LastGameType == config::LevelGroupType::enInfiniteLevel)
    return;
  // An offer that was put off at the last visit home may not be put off again.
  m_stays |= std::exchange(m_isPutOff, false);
  const MinigameShowStrategyData strategy = Strategy();
  // Below 0 the counter has never been set. With a first interval of 3 it becomes 3 and this win
  // makes it 2, so the game is due at the second win from here. The lower bound of 1 lets an
  // interval of 0 be due at once.
  if (user.LastPassLevelShowMini < 0 && !strategy.level_interval.empty())
    user.LastPassLevelShowMini = std::max(strategy.level_interval.front(), 1);
  user.LastPassLevelShowMini = std::max(user.LastPassLevelShowMini - 1, 0);
  const bool isDue = user.LastPassLevelShowMini == 0;
  // With no levels left there is nothing to offer a game in place of, so just the counter is
  // loaded and the turn stays where it is.
  if (isDue && home::HomepageManager::IsPassAllLevel()) return OnNextShowMiniGame(false);
  if (isDue || user.OpenLevel() == strategy.first_show_after_level) PrepareOffer();
}

void MiniGamesManager::PrepareOffer() {
  User::Instance().LastPassLevelShowMini = 0;
  Turn turn = CurrentTurn();
  *turn.at = int(turn.Place());  // from the first offer on, its kind has had its turn
  // A kind without a level or template passes its turn on, and the saved place moves with it. One
  // whose download isn't complete ends the search, and the offer is given up until the next
  // interval.
  for (size_t tried = 0; tried < turn.kinds.size(); ++tried, turn.GoOn()) {
    SetCurrentMiniGameCtrl(turn.Kind());
    if (!IsCurrentMiniGameGroupReadyOrEmpty()) break;
    if (IsCurrentUsable()) return;
  }
  GiveOfferUp();
}

void MiniGamesManager::GiveOfferUp() {
  SetCurrentMiniGameCtrl(MiniGameType::enNone);
  OnNextShowMiniGame(true);
}

void MiniGamesManager::OnNextShowMiniGame(bool isCheckNextLevel) {
  m_stays = false;
  constexpr int kWithoutKinds = 20;
  User& user = User::Instance();
  const std::vector<int> intervals = Strategy().level_interval;
  // Without intervals or kinds the counter still gets a value, so that the posters are asked again
  // after 20 wins and not at each one.
  if (intervals.empty() || CurrentTurn().kinds.empty()) {
    user.LastPassLevelShowMini = kWithoutKinds;
  } else {
    // The last interval repeats: with 3, 5, 2 and the index at 0, the next waits are 5, 2, 2 and
    // so on.
    user.ShowMiniLevelIdx = std::clamp(user.ShowMiniLevelIdx + 1, 0, int(intervals.size()) - 1);
    user.LastPassLevelShowMini = intervals[size_t(user.ShowMiniLevelIdx.Get())];
    if (isCheckNextLevel) CheckNextLevel();
  }
}

void MiniGamesManager::CheckNextLevel() {
  Turn turn = CurrentTurn();
  if (turn.kinds.empty()) return;
  turn.GoOn();
  FetchNextLevel();
}

// Ahead of its offer, of the kind whose turn it is; kinds that have no further level are passed over.
void MiniGamesManager::FetchNextLevel() {
  Turn turn = CurrentTurn();
  // Passing over a kind also moves the saved place, so the later offer starts at the kind that was
  // fetched here.
  for (size_t tried = 0; tried < turn.kinds.size(); ++tried, turn.GoOn()) {
    if (const MiniGamesLevelsTableData* next = NextLevel(turn.Kind())) return CheckDownLoadHotfixLevel(*next);
  }
}

// Something else comes between the two levels, or the last one has brought what is shown at home.
static bool IsOneThingTooMany() {
  using enum ui::UIPopDefinitionEnum;
  const ui::AutoPopUIManager& home = ui::AutoPopUIManager::Instance();
  return ui::BetweenLevels::Things() > 0 || home.HasPop(INNER_BOOST_GUIDE_PASS_REWARD) ||
         home.HasPop(REWARD_THOUSAND) || home.TellsOfNewEvent();
}

void MiniGamesManager::OnEnterMainState() {
  if (level::InfiniteLevelsManager::Instance().IsOpen() || !Poster_MinigameStrategy::Instance().Switch())
    return;
  // The counter is saved but the controller isn't, so after a new start a due game has to be
  // chosen again.
  if (User::Instance().LastPassLevelShowMini == 0 && !m_CurrentMiniGameCtrl) CheckCurrentMiniGame();
  if (!IsShowMiniGameBtn()) return;
  // m_stays limits this to one time: what home has shown before, or what has waited already, isn't
  // taken away again.
  m_isPutOff = !m_stays && IsOneThingTooMany();  // until the next win
  if (!m_isPutOff) {
    m_stays = true;
    // Home puts off its greetings for it. After a small game it is the same visit.
    if (home::GameEntryManager::Instance().IsOnWay()) ui::BetweenLevels::OnShown(ui::BetweenLevels::Ahead);
  }
  core::EventDispatcher::Notify(event::OnMiniGameResetUITabData);  // the play button stands there already
}

// It was due before the game was closed, or on another phone.
void MiniGamesManager::CheckCurrentMiniGame() {
  const MiniGameType kind = CurrentTurn().Kind();
  if (kind == MiniGameType::enNone) return;
  SetCurrentMiniGameCtrl(kind);
  m_stays = true;
  if (!IsCurrentUsable()) GiveOfferUp();
}

void MiniGamesManager::OnDownloadMiniGameData() {
  if (app::AppStateManager::Instance().IsMiniGamesState()) return;  // what is played is played to its end
  // The finished levels and the turns may have changed with the data, so the old choice is dropped
  // before anything is looked up.
  SetCurrentMiniGameCtrl(MiniGameType::enNone);
  if (User::Instance().LastPassLevelShowMini != 0) return FetchNextLevel();
  if (!Poster_MinigameStrategy::Instance().Switch()) return OnNextShowMiniGame(true);
  CheckCurrentMiniGame();
}

// ---------------------------------------------------------------- the one that is on offer

void MiniGamesManager::SetCurrentMiniGameCtrl(MiniGameType type) {
  // Controller and level id change together. A kind that has run out of levels keeps its
  // controller but gets the id 0, so callers have to ask for the level as well.
  m_CurrentMiniGameCtrl = MiniGameKinds::Find(type);
  const MiniGamesLevelsTableData* next = m_CurrentMiniGameCtrl ? NextLevel(type) : nullptr;
  m_CurrentLevelId = next ? next->LevelID : 0;
}

const MiniGamesLevelsTableData* MiniGamesManager::CurrentLevelData() const {
  return MiniGamesLevelsTableAsset.Lookup(m_CurrentLevelId);
}

bool MiniGamesManager::IsCurrentUsable() const {
  const MiniGamesLevelsTableData* level = CurrentLevelData();
  return level && AssetManager::IsValidAsset(level->PrefabName);
}

bool MiniGamesManager::IsCurrentMiniGameGroupReadyOrEmpty() const {
  const MiniGamesLevelsTableData* level = CurrentLevelData();
  // No level counts as ready here, which lets PrepareOffer tell a kind that has run out from one
  // that still loads; IsCurrentUsable then turns the former down.
  if (!level || !level->IsNeedHotfix) return true;
  return std::ranges::all_of(GroupsOf(*level), [](const std::string& group) {
    return AssetManager::IsGroupValid(group) && AssetManager::IsGroupReady(group);
  });
}

bool MiniGamesManager::IsShowMiniGameBtn() const {
  return !m_isPutOff && !level::InfiniteLevelsManager::Instance().IsOpen() &&
         Poster_MinigameStrategy::Instance().Switch() && User::Instance().LastPassLevelShowMini == 0 &&
         CurrentLevelData() && IsCurrentMiniGameGroupReadyOrEmpty();
}

MiniGameType MiniGamesManager::GetCurrentMiniGameType() const {
  return m_CurrentMiniGameCtrl ? m_CurrentMiniGameCtrl->Type : MiniGameType::enNone;
}

}  // namespace minigames
