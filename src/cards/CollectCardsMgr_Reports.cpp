/*
 * Sends the album's analytics events. Those about the collection go through ReportWithCounts,
 * which puts the caller's parameters around a shared block of progress counters; the wild card
 * events call analytics::Report with their own fields alone. The counters are read at the moment
 * of the call, so a report placed before a change to the album gives other numbers than one placed
 * after it.
 */
#include <algorithm>

#include "analytics/Report.h"
#include "cards/CollectCardsMgr.h"
#include "engine/base/Format.h"

namespace cards {

using engine::Format;
using std::to_string;

void CollectCardsMgr::ReportWithCounts(const char* event, analytics::Parameters first,
                                       analytics::Parameters last) {
  const CollectCardsData& data = Data();
  analytics::Parameters all = std::move(first);
  // The counters stand between first and last, so what a caller passes in last ends the list,
  // where the check below looks for it.
  all.insert(all.end(), {{"event_loop", to_string(GetCollectCardLoopNum())},
                         {"personal_event_loop", to_string(data.selfRoundNum)},
                         {"level_number", to_string(data.passLevel)},
                         {"event_number", to_string(data.totalGetCardNum)},
                         {"event_level", to_string(data.curCardNum)},
                         {"receive_number", to_string(data.totalReceiveCardNum)},
                         {"send_number", to_string(data.totalSendCardNum)},
                         {"use_number", to_string(data.usePackNumer)},
                         {"star_number", to_string(data.curStarNum)}});
  all.insert(all.end(), last.begin(), last.end());
  // Only the final entry is looked at. A caller with an event_state of its own has to pass it as
  // the last one, or a second event_state is added.
  if (all.back().first != "event_state") {
    constexpr const char* kRounds[] = {"first", "second", "third"};
    const bool isComplete = data.IsComplete();
    // Rounds count from 1, and those after the third are still reported as "third": round 5 gives
    // min(5, 3) - 1 = 2.
    all.push_back({"event_state", isComplete ? "finished" : kRounds[std::min(GetCurrentRound(), 3) - 1]});
  }
  analytics::Report(event, all);
}

// A diamond card by its group, any other one by its stars.
static int GetAnalyticsCardNumber(int cardId) {
  const auto* card = config::GameTable::CollectCardTableAsset.Lookup(cardId);
  if (!card) return 0;
  if (!CollectCardConfigExtend::IsDiamondCard(*card)) return std::min(card->StarLv, 6);
  const int group = CollectCardsData::Instance().diamondCardGroupType.Get(cardId);
  // Group 3 gives 703, far from the star numbers, which end at 6. A diamond card without a group
  // gives 0, as an unknown card does.
  return group > 0 ? 700 + group : 0;
}

void CollectCardsMgr::Es_CollectionShow() {
  ReportWithCounts("Collection_Show", {{"page_from", "icon"}}, {});
}
void CollectCardsMgr::Es_CollectionCardClaim(int cardId, const std::string& fromWay, int packLv) {
  ReportWithCounts("Collection_Card_Claim", {},
                   {{"rewards_from", fromWay},
                    {"rewards_number", to_string(GetAnalyticsCardNumber(cardId))},
                    {"rewards_level", to_string(packLv)}});
}
void CollectCardsMgr::Es_CollectionRewardsClaim(int bookID) {
  ReportWithCounts("Collection_Rewards_Claim", {}, {{"rewards_from", Format("set{0}", bookID)}});
}
void CollectCardsMgr::Es_CollectionStarChestClaim(int starNum) {
  ReportWithCounts("Collection_StarChest_Claim", {}, {{"rewards_from", Format("chest{0}", starNum)}});
}
void CollectCardsMgr::Es_Collection_Finish() {
  const char* state = Data().IsComplete() ? "round" : "finish";
  // This event_state comes last, so ReportWithCounts adds none of its own.
  ReportWithCounts("Collection_Finish", {}, {{"event_state", Format("{0}_{1}", state, GetCurrentRound())}});
}
void CollectCardsMgr::EsCollectionCardSend(const char* way) {
  ReportWithCounts("Collection_Card_Send", {},
                   {{"rewards_from", way}, {"rewards_number", to_string(Data().alreadySendCardNum)}});
}
void CollectCardsMgr::EsCollectionCardRequest() { ReportWithCounts("Collection_Card_Request", {}, {}); }

void CollectCardsMgr::Es_WildCardClaim(const std::string& rewardsFrom, int wildCardType) {
  // Each type other than silver is reported as gold.
  const bool isSilver = wildCardType == CollectCardConfigExtend::WildCardTypeSilver;
  analytics::Report("WildCard_Claim", {{"rewards_from", rewardsFrom},
                                       {"log_type", isSilver ? "silver" : "gold"},
                                       {"event_state", Format("round_{0}", GetCurrentRound())}});
}
void CollectCardsMgr::Es_WildCardPopShow(const char* pageFrom) {
  analytics::Report("WildCard_Pop_Show", {{"page_from", pageFrom}});
}
void CollectCardsMgr::Es_WildCardClick(int cardId) {
  analytics::Report("WildCard_Click", {{"star_number", to_string(GetAnalyticsCardNumber(cardId))},
                                       {"event_state", Format("round_{0}", GetCurrentRound())}});
}

}  // namespace cards
