/*
 * Keeps a table of named counters for the level in play and gives them out as text for reports.
 * Board events and direct calls of CollectBaseBlock raise the counters, and some of them also feed
 * the achievements and the scores of the try in LevelPassedData. Two flags and the amount still
 * needed describe the current move: they gather while it plays out, and OnOneStepHasStabled reads
 * and resets them to decide whether it was in vain. An entry appears in the table only when it is
 * first raised or set, so Value asks a fixed set of names what is counted at all.
 */
#include "level/statistics/CollectBlockHandler.h"

#include <algorithm>
#include <limits>

#include "account/gamecenter/OrvixGameCenter.h"
#include "board/blockers/core/BlockerKinds.h"
#include "board/effects/EffectType.h"
#include "board/map/BoardEvents.h"
#include "board/map/SpecialEvents.h"
#include "board/multiboard/MultiBoardScrollHelper.h"
#include "config/level/TargetData.h"
#include "home/GameEntryManager.h"
#include "level/statistics/LevelPassedData.h"

namespace level {
namespace {

using account::OrvixGameCenter;
using board::EffectType;
using core::EventDispatcher;
using engine::On;
namespace BlockerID = board::BlockerID;

// KindOfSpecial picks from these by position, so their order must follow its tests. Each is also
// the stem of three counters: "_count", "initiative_..._num" and "automatic_..._num".
constexpr std::string_view kSpecials[] = {"colorbomb", "bomb", "firecracker", "rocket"};
// In the order of the ids of the base colours: the distance of an id from baseredid is the index
// here.
constexpr std::string_view kColors[] = {"red_count",    "green_count",  "blue_count",
                                        "yellow_count", "purple_count", "orange_count"};
// PairName takes the first four by position. The last two are raised under literal names
// elsewhere, and must be spelled the same there, or Value would not know them.
constexpr std::string_view kOthers[] = {"colorbombothers_combination_count",
                                        "bomb_firecracker_combination_count",
                                        "firecrackerself_combination_count",
                                        "rocketothers_combination_count",
                                        "invalid_movement_count",
                                        "invalid_elimination_num"};

// The first test that fits wins. Empty means that the piece is no special one, which
// CollectBaseBlock relies on.
std::string_view KindOfSpecial(int id) {
  return board::IsSameColor(id)       ? kSpecials[0]
         : board::IsAreaBlocker(id)   ? kSpecials[1]
         : board::IsLineBlocker(id)   ? kSpecials[2]
         : board::IsSquareBlocker(id) ? kSpecials[3]
                                      : "";
}

// Each pair that isn't listed falls to the first name, so a new effect type counts there until it
// gets a case of its own.
std::string_view PairName(EffectType type) {
  switch (type) {
    case EffectType::AreaAndArea:
    case EffectType::AreaLine:
      return kOthers[1];
    case EffectType::LineLine:
      return kOthers[2];
    case EffectType::SquareLineCompose:
    case EffectType::SquareAreaCompose:
    case EffectType::SquareAndSquare:
      return kOthers[3];
    default:
      return kOthers[0];
  }
}

// A target that was overfilled counts as 0, so that it can't hide what another still lacks: 3 and
// -2 give 3, not 1. Without a list of targets nothing is needed.
int NeededNow() {
  int needed = 0;
  if (const auto* targets = board::Level().TargetDataList) {
    for (const config::TargetData& target : *targets) needed += std::max(0, target.needCollect);
  }
  return needed;
}

// All that it counts: what never happened is told as 0.
bool IsCounted(std::string_view name) {
  auto isOneOf = [&](const auto& names) {
    return std::find(std::begin(names), std::end(names), name) != std::end(names);
  };
  return isOneOf(kColors) || isOneOf(kOthers) ||
         std::any_of(std::begin(kSpecials), std::end(kSpecials), [&](std::string_view kind) {
           // For "rocket" this accepts "rocket_count", "initiative_rocket_num" and
           // "automatic_rocket_num".
           const std::string text(kind);
           return name == text + "_count" || name == "initiative_" + text + "_num" ||
                  name == "automatic_" + text + "_num";
         });
}

}  // namespace

CollectBlockHandler::CollectBlockHandler() {
  // Raises m_needed from its initial 0 to the largest int. With 0, the first move would look in
  // vain whatever it collected, since the new amount is never below 0.
  OnNextBoardStands();
  EventDispatcher::AddListener(board::event::SpecialPieceMade,
                               On<&CollectBlockHandler::OnSpecialPieceMade>(this));
  EventDispatcher::AddListener(board::event::KiteArrived, On<&CollectBlockHandler::OnKiteArrived>(this));
  EventDispatcher::AddListener(board::event::SpecialPairSetOff,
                               On<&CollectBlockHandler::OnSpecialPairSetOff>(this));
  EventDispatcher::AddListener(board::event::LollipopReaches,
                               On<&CollectBlockHandler::OnLollipopReaches>(this));
  EventDispatcher::AddListener(board::event::SwapTakenBack, On<&CollectBlockHandler::OnSwapTakenBack>(this));
  EventDispatcher::AddListener(board::event::OnNextBoardStands,
                               On<&CollectBlockHandler::OnNextBoardStands>(this));
  EventDispatcher::AddListener(board::event::OneStepHasStabled,
                               On<&CollectBlockHandler::OnOneStepHasStabled>(this));
}

// Its first move is in vain only if it was taken back.
void CollectBlockHandler::OnNextBoardStands() { m_needed = std::numeric_limits<int>::max(); }

// Mirrors the constructor: a listener added there needs its removal here, with the same event and
// method, or the event would call into an object that is gone.
CollectBlockHandler::~CollectBlockHandler() {
  EventDispatcher::RemoveListener(board::event::OnNextBoardStands,
                                  On<&CollectBlockHandler::OnNextBoardStands>(this));
  EventDispatcher::RemoveListener(board::event::SpecialPieceMade,
                                  On<&CollectBlockHandler::OnSpecialPieceMade>(this));
  EventDispatcher::RemoveListener(board::event::KiteArrived, On<&CollectBlockHandler::OnKiteArrived>(this));
  EventDispatcher::RemoveListener(board::event::SpecialPairSetOff,
                                  On<&CollectBlockHandler::OnSpecialPairSetOff>(this));
  EventDispatcher::RemoveListener(board::event::LollipopReaches,
                                  On<&CollectBlockHandler::OnLollipopReaches>(this));
  EventDispatcher::RemoveListener(board::event::SwapTakenBack,
                                  On<&CollectBlockHandler::OnSwapTakenBack>(this));
  EventDispatcher::RemoveListener(board::event::OneStepHasStabled,
                                  On<&CollectBlockHandler::OnOneStepHasStabled>(this));
}

// Of special pieces only what the player has done counts, not the bonus of a won level.
static bool IsInPlay() {
  return board::Level().State != board::CurLevelState::Win &&
         board::Level().GameState() != board::LevelPlayState::enQuit;
}

// Small games aren't levels.
static bool IsForAchievements() {
  // Narrower than IsInPlay: reports count small games too, achievements don't.
  return IsInPlay() && home::GameEntryManager::IsOfLevels(home::GameEntryManager::Instance().LastGameType);
}

static void CountForAchievements(int blockId) {
  OrvixGameCenter& games = OrvixGameCenter::Instance();
  // The tests are independent, not a chain: an id that passes several of them adds to each.
  if (board::IsAreaBlocker(blockId)) games.AddBombUsed(1);
  if (board::IsSquareBlocker(blockId)) games.AddPlaneUsed(1);
  if (board::IsLineBlocker(blockId)) games.AddRocketUsed(1);
  if (board::IsSameColor(blockId)) games.AddSameColorUsed(1);
  if (board::IsCookie(blockId)) games.AddCrateCrusher(1);
  if (board::IsGrass(blockId)) games.AddGrassCutter(1);
  if (blockId == BlockerID::catcookies_a_id) games.AddCatCookies(1);
  if (blockId == BlockerID::easter_egg_id) games.AddEggHuntMaster(1);
}

// Three rules meet here. Base colours count even after the win, special pieces only in play, and
// achievements only in play and in a level. A block two ids after baseredid raises kColors[2],
// "blue_count".
void CollectBlockHandler::CollectBaseBlock(int blockId) {
  if (board::IsBaseColor(blockId)) ++m_counts[std::string(kColors[blockId - BlockerID::baseredid])];
  const std::string_view special = KindOfSpecial(blockId);
  if (!special.empty() && IsInPlay()) ++m_counts[std::string(special) + "_count"];
  if (IsForAchievements()) CountForAchievements(blockId);
}

void CollectBlockHandler::OnSpecialPieceMade(int blockId, int /*guid*/, bool isBySwap) {
  if (!IsInPlay()) return;
  // Stays true for the rest of the move once a swap has made a piece, even if later ones arise by
  // themselves. OnOneStepHasStabled clears it.
  m_isComposeSpecial |= isBySwap;
  const std::string way = isBySwap ? "initiative_" : "automatic_";
  ++m_counts[way + std::string(KindOfSpecial(blockId)) + "_num"];
  if (IsForAchievements()) OrvixGameCenter::Instance().AddGameStatPowerUpsCreated(1);
  // Adds to the score of this try, which OnLevelPassed later compares with what the level expects.
  if (board::IsSquareBlocker(blockId)) LevelPassedData::Instance().curLevelSquareScore += 1;
}

// The score grows by the hits, not by the cells that were reached.
void CollectBlockHandler::OnLollipopReaches(int /*effectType*/, int /*cells*/, int hits) {
  LevelPassedData::Instance().curLevelSameColorScore += hits;
}

// The pair counts for reports at any time; only the achievement asks whether the level is in play.
void CollectBlockHandler::OnSpecialPairSetOff(int effectType) {
  ++m_counts[std::string(PairName(EffectType(effectType)))];
  if (IsForAchievements()) OrvixGameCenter::Instance().AddComboHero(1);
}

// A move that neither collected nor made anything.
void CollectBlockHandler::OnOneStepHasStabled() {
  // Each exchange hands out the value for the finished move and at once leaves the one for the
  // next. All three must run on every call, or a flag would leak into the following move.
  const int before = std::exchange(m_needed, NeededNow());
  const bool isMade = std::exchange(m_isComposeSpecial, false);
  const bool isFed = std::exchange(m_isInvalidForbidden, false);
  // Being fed or having made a piece excuses a move that left the targets as they were. From 12 to
  // 12 without either flag is in vain, from 12 to 11 is not. More needed than before, as when a
  // target grows, is no progress either.
  if (m_needed >= before && !isMade && !isFed) ++m_counts["invalid_elimination_num"];
}

// An unknown name gives an empty text, a known one that never occurred gives "0". The lookup uses
// find, as the method is const and must not create entries.
std::string CollectBlockHandler::Value(std::string_view parameter) const {
  if (!IsCounted(parameter)) return {};
  const auto count = m_counts.find(parameter);
  return std::to_string(count == m_counts.end() ? 0 : count->second);
}

int CollectBlockHandler::PureRedCount() const {
  const auto count = m_counts.find(kColors[0]);
  return count == m_counts.end() ? 0 : count->second;
}
// Replaces the count rather than adding to it, so a kept value has to be put back before new red
// blocks are collected.
void CollectBlockHandler::SetPureRedCount(int count) { m_counts[std::string(kColors[0])] = count; }

}  // namespace level
