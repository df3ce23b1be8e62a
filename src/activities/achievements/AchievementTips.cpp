/*
 * Builds the texts that explain a cup: how to win the first one, what the next one takes, and what
 * another player has won. The kind of event picks a text style, and style and number together pick
 * the text id. The texts for the player's own cups end with the time until the event comes again,
 * where that is known.
 */
#include "activities/achievements/AchievementTips.h"

#include "activities/achievements/AchievementManager.h"
#include "config/GameTable.h"
#include "core/time/Countdown.h"
#include "engine/base/Format.h"
#include "social/WordFilter.h"

namespace activities::AchievementTips {
namespace {

using config::GameTable::GetStr;
using engine::FormatText;

// What counts: texts for one and for several times follow each other.
enum class TextStyle { Complete, Win, TeamTopThree, TopThree };
// First ids of three blocks. kFirst has one text for each style, 21943 to 21946; the other two
// have a pair for each, so kNext runs to 21958 and kDone to 21968. The order of TextStyle must
// match them.
constexpr int kFirst = 21943, kNext = 21951, kDone = 21961;

TextStyle GetTextStyle(AchievementType type) {
  switch (type) {
    case AchievementType::OneShot:
    case AchievementType::ChampionsLeague:
      return TextStyle::TopThree;
    case AchievementType::TouchdownBattle:
      return TextStyle::TeamTopThree;
    case AchievementType::TennisDuel:
    case AchievementType::PropellerChase:
      return TextStyle::Win;
    default:
      return TextStyle::Complete;
  }
}

std::string TextOf(int first, AchievementType type, int count) {
  // For two more wins in OneShot, style 3, this gives 21951 + 6 + 1 = 21958.
  return GetStr(first + 2 * int(GetTextStyle(type)) + (count > 1 ? 1 : 0));
}

// When its event comes again; empty while it runs, or if nobody knows.
std::string NextTime(ActivityManagerBase* event) {
  constexpr int kOpens = 919314;
  const double seconds = event && !event->IsRunning() ? event->GetSecondsToNextOpen() : 0;
  if (seconds <= 0) return {};
  // The line break belongs to the result, so callers can append it without asking whether it is
  // empty.
  return "\n" + FormatText(GetStr(kOpens), core::TimeUtils::GetFormatCountDownStr(seconds));
}

}  // namespace

std::string ForFirst(AchievementType type) {
  constexpr int kFromLevel = 21973, kAfterAllLevels = 21974, kLater = 20919;
  ActivityManagerBase* event = AchievementManager::EventOf(type);
  if (AchievementManager::IsLock(type)) {
    // Has to be asked before the event, as this kind is locked by the levels won and not by an
    // event's opening level.
    if (type == AchievementType::ChampionsLeague) return GetStr(kAfterAllLevels);
    return event ? FormatText(GetStr(kFromLevel), event->OpenLevel()) : GetStr(kLater);
  }
  return GetStr(kFirst + int(GetTextStyle(type))) + NextTime(event);
}

std::string ForNext(AchievementType type) {
  const AchievementManager& manager = AchievementManager::Instance();
  const AchievementCup cup = manager.GetCup(type);
  // A full cup tells all wins of the run, any other the wins still missing: needed 5 and progress
  // 1 make 4.
  const int count = cup.IsFull() ? manager.GetTotalProgress(type) : cup.needed - cup.progress;
  return FormatText(TextOf(cup.IsFull() ? kDone : kNext, type, count), count,
                    manager.GetTrophyName(type, cup.level + 1)) +
         NextTime(AchievementManager::EventOf(type));
}

std::string OfPlayer(AchievementType type, int wins, const std::string& name) {
  // The name is stripped of markup before it is joined to the text, so it can't change how the
  // line looks.
  return social::WordFilter::WithoutMarkup(name) + ": " + FormatText(TextOf(kDone, type, wins), wins);
}

}  // namespace activities::AchievementTips
