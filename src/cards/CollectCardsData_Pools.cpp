// Which cards may come next: new ones or doubles, by their stars.
#include <algorithm>
#include <utility>

#include "cards/CollectCardsData.h"
#include "cards/CollectCardsMgr.h"
#include "cards/Poster_CollectCards.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Random.h"
#include "level/statistics/LevelPassedData.h"
#include "player/User.h"

namespace cards {

using core::Utils::RandomRange;
using namespace CollectCardConfigExtend;
using namespace config::GameTable;

// The last entry stands for all later seasons.
static int ClampedAt(const std::vector<int>& list, int season) {
  // With three entries, season 1 reads the second and season 7 the third; an empty list gives 0. A
  // negative season turns huge as size_t and also reads the last.
  return list.empty() ? 0 : list[std::min(size_t(season), list.size() - 1)];
}

// ---------------------------------------------------------------- stages

std::vector<int> CardsOfStage(int stage, int season) {
  std::vector<int> ids;
  for (const CollectCardTableData& card : CollectCardTableAsset.Rows()) {
    const int level = ClampedAt(card.SpecialLvList, season);
    // A level other than 1 or 2 falls to stage 0, so a card belongs to exactly one stage.
    const int itsStage = level == 1 || level == 2 ? level : 0;
    if (!IsDiamondCard(card) && itsStage == stage) ids.push_back(card.ID);
  }
  return ids;
}

int CollectCardsData::StageSize(int stage) {
  // The index is the stage, which must be 0 to 2. A missing row gives 0, and then nothing is held
  // back for that stage.
  constexpr int kRows[] = {0, 119, 120};
  const auto* row = GlobalConfigAsset.Lookup(kRows[stage]);
  return row ? row->Param : 0;
}

void CollectCardsData::CheckSpecialCardList() {
  if (specialCardData->specialLv0CardList.IsEmpty()) ResetSpecialCardList();
}

// Some cards of the later stages, others in each round, are held back; the rest can be drawn from the start.
void CollectCardsData::ResetSpecialCardList() {
  const int season = CollectCardsMgr::Instance().GetLoopNum();
  SpecialCard& stages = specialCardData;
  storage::StorageList<int>* later[] = {nullptr, &stages.specialLv1CardList, &stages.specialLv2CardList};
  std::vector<int> first = CardsOfStage(0, season);
  for (int stage : {1, 2}) {
    std::vector<int> ids = CardsOfStage(stage, season);
    later[stage]->Clear();
    // Draws without putting back. Of ten candidates and a size of four, four are held back and the
    // other six join the first stage; with fewer candidates than the size, all are held back.
    for (int left = StageSize(stage); left > 0 && !ids.empty(); --left) {
      const auto drawn = ids.begin() + RandomRange(0, int(ids.size()));
      later[stage]->Add(*drawn);
      ids.erase(drawn);
    }
    first.insert(first.end(), ids.begin(), ids.end());
  }
  stages.specialLv0CardList.Clear();
  for (int id : first) stages.specialLv0CardList.Add(id);
}

// Opens the stages in order and stops after the first one with a card that the player lacks, so
// stage 1 adds nothing until stage 0 is complete. Both pools are grouped by stars.
void CollectCardsData::UpdateCardPool(const std::vector<int>& excluded) {
  NewCardPool.clear();
  OldCardPool.clear();
  const std::vector<int> copies = Copies();
  const SpecialCard& stages = specialCardData;
  for (const auto* stage :
       {&stages.specialLv0CardList, &stages.specialLv1CardList, &stages.specialLv2CardList}) {
    bool isComplete = true;
    for (int id : *stage) {
      const CollectCardTableData* card = CollectCardTableAsset.Lookup(id);
      if (!card || IsDiamondCard(*card)) continue;
      const bool isNew = copies[size_t(id)] < 1;
      // Noted before the excluded cards are skipped: a missing card that is excluded now still
      // keeps the next stage shut.
      isComplete &= !isNew;
      if (std::ranges::find(excluded, id) != excluded.end()) continue;
      (isNew ? NewCardPool : OldCardPool)[card->StarLv].push_back(id);
    }
    if (!isComplete) return;
  }
}

// ---------------------------------------------------------------- new ones and doubles

// Of the rows whose progress the player has reached the last one holds.
template <class Row, class List = std::vector<int> Row::*>
static void Refill(GachaLimitData& limit, const std::vector<Row>& rows, int Row::*group, int groupId,
                   List progress, List newCards, List oldCards) {
  const int season = CollectCardsMgr::Instance().GetLoopNum();
  const int count = CollectCardsData::Instance().curCardNum;
  for (const Row& row : rows) {
    if (row.*group != groupId) continue;
    // The rows of a group must come with rising progress, since the first one out of reach ends
    // the search. With progress 0, 10 and 20 and a curCardNum of 12, the row of 10 is the last one
    // written.
    if (count < ClampedAt(row.*progress, season)) return;
    limit.newCardMax = ClampedAt(row.*newCards, season);
    limit.repeatedCardMax = ClampedAt(row.*oldCards, season);
    limit.remainCount = limit.newCardMax + limit.repeatedCardMax;
  }
}

void CollectCardsData::TryUpdateGachaLimitData() {
  GachaLimitData& limit = gachaLimitData;
  // The quota is kept until it is used up, so cards gained midway don't change it.
  if (limit.remainCount > 0) return;
  if (IsVxSwitch()) {
    using Row = CollectCardActiveLayerTableData;
    return Refill(limit, CollectCardActiveLayerTable.Rows(), &Row::group_id, GetCurrentLayerID(),
                  &Row::progress, &Row::new_card, &Row::old_card);
  }
  using Row = CollectCardGuaranteedTableData;
  Refill(limit, CollectCardGuaranteedTableAsset.Rows(), &Row::GroupID,
         CollectCardsMgr::Instance().GetPosterEventId(), &Row::Progress, &Row::NewCardWeight,
         &Row::OldCardWeight);
}

bool CollectCardsData::IsVxSwitch() {
  // Read from the poster once and then remembered, until ResetVxSwitch is called again.
  if (!RemoteSwitchInit) ResetVxSwitch();
  return RemoteSwitch;
}

void CollectCardsData::ResetVxSwitch() {
  const auto& poster = Poster_CollectCards::Instance();
  RemoteSwitchInit = true;
  RemoteSwitch = poster.GetNewSwitch();
  LayerList.Clear();
  for (int gear : poster.GetCardConfigIdList()) LayerList.Add(gear);
}

// By how many levels a day the player has won of late.
int CollectCardsData::GetCurrentLayerID() {
  constexpr int kMiddleLayer = 2, kLastLayer = 3;
  // The layer is settled once a day; new thresholds in LayerList take effect after the day has
  // changed.
  if (core::TimeUtils::IsSameDayAboutAppTime(LayerTime.Get())) return LayerID;
  using level::LevelPassedData;
  const float average = LevelPassedData::Instance().GetAvg7PassedLevelWithAnchorDay(LevelPassedData::Today());
  int layer = kMiddleLayer;
  for (int i = 1; i < LayerList.Count(); ++i) {
    // The last threshold passed wins. With 0, 10, 20 and 30, an average of 12 gives layer 2 and 25
    // gives 3. With fewer than two entries the middle layer stays.
    if (average >= float(LayerList[i - 1])) layer = i;
  }
  LayerTime = player::User::Instance().AppTime.Get().ToString("yyyy-MM-dd");
  LayerID = std::min(layer, kLastLayer);
  return LayerID;
}

// Who hasn't come for long comes sooner.
void CollectCardsData::TryAddNoPickStar(int cardStar) {
  if (!IsVxSwitch()) return;
  if (NoPickStarDic.Count() == 0) {
    for (const auto& row : CollectCardStarWeightPlusTable.Rows()) NoPickStarDic.Add(row.ID, 0);
  }
  // A copy, because Set changes the dictionary during the loop.
  const auto counts = NoPickStarDic.Dict();
  // If star 3 comes, counts of 2 for star 3 and 5 for star 4 become 0 and 6.
  for (const auto& [star, count] : counts) NoPickStarDic.Set(star, star == cardStar ? 0 : count + 1);
}

}  // namespace cards
