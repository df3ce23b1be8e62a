// The diamond cards of a round: three basic, five deep and one rare one, each drawn by rules of its own. And the guide
// that leads to their book.
#include <algorithm>

#include "cards/CollectCardsData.h"
#include "core/utils/Random.h"

namespace cards {

using namespace CollectCardConfigExtend;
using config::GameTable::CollectCardBookTableAsset;
using config::GameTable::CollectCardTableAsset;

namespace {

// Empty when the book isn't as it must be.
std::vector<int> DiamondCards() {
  const CollectCardBookTableData* book = CollectCardBookTableAsset.Lookup(DiamondBookId);
  // The count must match too, so a book with an extra or a lost card fails before any card is
  // looked up.
  if (!book || book->CardIDList.size() != DiamondCardCount) return {};
  std::vector<int> ids = book->CardIDList;
  // Sorted so that equal ids lie side by side for adjacent_find, and so that callers can use
  // binary_search on the result.
  std::ranges::sort(ids);
  const bool isSound = std::ranges::adjacent_find(ids) == ids.end() && std::ranges::all_of(ids, [](int id) {
                         const CollectCardTableData* card = CollectCardTableAsset.Lookup(id);
                         return card && IsDiamondCard(*card);
                       });
  return isSound ? ids : std::vector<int>();
}

// The order counts: MarkDiamondGuideStarted compares with < so as not to pull a finished guide
// back.
enum { kNotStarted, kStarted, kFinished };

}  // namespace

bool CollectCardsData::IsDiamondCardGroupStateValid() const {
  const std::vector<int> ids = DiamondCards();
  int counts[4] = {};
  for (const auto& [id, group] : diamondCardGroupType) {
    // The range check on the group also guards the index into counts, whose slot 0 stays unused.
    // Without a sound book ids is empty, and any stored card is unknown.
    const bool isKnown = std::ranges::binary_search(ids, id) && group >= 1 && group <= 3;
    if (!isKnown || (group == DiamondGroupRare && id == lastDiamondRareCardId)) return false;
    ++counts[group];
  }
  return counts[DiamondGroupBasic] == DiamondBasicCardCount &&
         counts[DiamondGroupDeep] == DiamondDeepCardCount && counts[DiamondGroupRare] == DiamondRareCardCount;
}

int CollectCardsData::GetCurrentDiamondRareCardId() const {
  for (const auto& [id, group] : diamondCardGroupType) {
    if (group == DiamondGroupRare && IsExpectedDiamondCardId(id)) return id;
  }
  return 0;
}

bool CollectCardsData::ResetDiamondCardGroups(int previousRareCardId) {
  // Cleared before anything can fail, so a false result leaves no old groups behind. While
  // curLoopNum is below 2 empty groups are right, hence true.
  diamondCardGroupType.Clear();
  if (curLoopNum < 2) return true;
  std::vector<int> ids = DiamondCards();
  if (ids.empty()) return false;
  core::Utils::ShuffleList(ids);
  if (ids.front() == previousRareCardId) {  // another one, each as likely
    // Place 0 will be the rare card, so it trades with one of places 1 to 8.
    std::swap(ids.front(), ids[size_t(core::Utils::RandomRange(1, DiamondCardCount))]);
  }
  for (size_t i = 0; i < ids.size(); ++i) {
    // Place 0 is rare, 1 to 3 are basic and 4 to 8 are deep; the shuffle has made the split
    // random.
    const int group = i == 0                       ? DiamondGroupRare
                      : i <= DiamondBasicCardCount ? DiamondGroupBasic
                                                   : DiamondGroupDeep;
    diamondCardGroupType.Add(ids[i], group);
  }
  return true;
}

bool CollectCardsData::EnsureDiamondCardGroups() {
  if (curLoopNum < 2) {
    diamondCardGroupType.Clear();
    if (lastDiamondRareCardId != 0) lastDiamondRareCardId = 0;
    return true;
  }
  // Groups that still fit are kept, so a second call changes nothing. Otherwise the rule counters
  // go with the old split, and the last rare card is passed on because the check would refuse it
  // as rare again.
  if (IsDiamondCardGroupStateValid()) return true;
  diamondRuleOpenCount.Clear();
  diamondRuleGrantCount.Clear();
  return ResetDiamondCardGroups(lastDiamondRareCardId);
}

// ---------------------------------------------------------------- the guide

// Who closed the game between its two steps sees the first one again.
bool CollectCardsData::NeedDiamondGuideIcon() const {
  if (curLoopNum < 2) return false;
  if (diamondGuideState == kNotStarted) return !diamondGuideShownOnce;
  return diamondGuideState == kStarted && !m_diamondGuideNeedContinueInSession;
}
bool CollectCardsData::NeedDiamondGuideBookStep() const {
  return curLoopNum > 1 && diamondGuideState == kStarted && m_diamondGuideNeedContinueInSession;
}
void CollectCardsData::MarkDiamondGuideStarted() {
  // A finished guide stays finished; the flag set below then has no effect, as the book step also
  // asks for kStarted.
  if (diamondGuideState < kStarted) diamondGuideState = kStarted;
  diamondGuideShownOnce = true;
  m_diamondGuideNeedContinueInSession = true;
}
void CollectCardsData::MarkDiamondGuideFinished() {
  diamondGuideState = kFinished;
  diamondGuideShownOnce = true;
  m_diamondGuideNeedContinueInSession = false;
}

}  // namespace cards
