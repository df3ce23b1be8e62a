// Which cards a pack holds, and which ones may be asked for or chosen.
#include <algorithm>
#include <cmath>

#include "boosters/BoostProductTable.h"
#include "cards/CollectCardsMgr.h"
#include "core/names/CommonSourceAlias.h"
#include "core/utils/Random.h"
#include "rewards/RewardReplaceData.h"
#include "social/bots/RobotUtils.h"

namespace cards {

using core::Utils::RandomRange;
using namespace CollectCardConfigExtend;
using namespace config::GameTable;

namespace {

struct Chance {
  int id = 0, weight = 0;
};

// 0 when nothing has any weight.
int Draw(const std::vector<Chance>& chances) {
  // Weights below 0 count as 0 but keep their place, so that the drawn index still fits the list
  // of chances.
  std::vector<int> weights;
  for (const Chance& chance : chances) weights.push_back(std::max(chance.weight, 0));
  const int drawn = social::RobotUtils::WeightedRandomIndex(weights);
  // An entry without weight is refused even if the draw lands on it. Callers take 0 as "nothing
  // drawn", so no real entry may have that id.
  return drawn < 0 || weights[size_t(drawn)] == 0 ? 0 : chances[size_t(drawn)].id;
}

}  // namespace

void CollectCardsMgr::AddPacks(const rewards::RewardList& given, const std::string& fromWay, bool isDoubled) {
  for (const rewards::RewardData& reward : given) {
    if (!reward.IsCardPack()) continue;
    if (fromWay == core::CommonSourceAlias::WaterRace) {
      // Counted once for each pack reward in the list, whatever its rewardNum.
      rewards::RewardReplaceData::CountSoon(rewards::RewardReplaceData::Instance().WaterRaceRewardCount);
    }
    Data().AddPack(reward.GetBoostData()->ExtParam, fromWay, reward.rewardNum, isDoubled);
  }
}

int CollectCardsMgr::GetCardNumInPack(int packLevel, bool isXL) {
  const CollectCardPackTableData* pack = CollectCardPackTableAsset.Lookup(packLevel);
  if (!pack) return 0;
  return isXL ? pack->XLNum : pack->CardNum;
}

// One that can't be filled any more ends with fewer cards.
std::vector<int> CollectCardsMgr::TryPickCards(int packLevel, bool isXL, const std::string& fromWay) {
  CollectCardsData& data = Data();
  // Clamped before the cast, since a negative number would turn into a huge size_t and the loop
  // below would go on for as long as cards can be drawn.
  const size_t count = size_t(std::max(GetCardNumInPack(packLevel, isXL), 0));
  std::vector<int> ids;
  if (count == 0) return ids;
  data.CheckSpecialCardList();
  // Diamond cards take places in the pack: one of them in a pack of four leaves three for the loop
  // below. If there are more of them than places, all are still given.
  for (const PickCardResult& diamond : TryPickDiamondCards(packLevel)) {
    ids.push_back(diamond.cardId);
    data.UpdateData(diamond, fromWay, packLevel);
  }
  while (ids.size() < count) {
    // Done again before each draw, because UpdateData has just recorded a card and PickNewCard
    // reads only the pools.
    data.UpdateCardPool(ids);
    const PickCardResult card = PickNewCard();
    // Without this the loop could go round forever, as a failed draw doesn't make ids any longer.
    if (card.cardId == 0) break;
    ids.push_back(card.cardId);
    data.UpdateData(card, fromWay, packLevel);
  }
  // Added after the diamond draw, so the guarantees that look at this total see it as it was
  // before the pack. Doubles count too.
  data.totalGetCardNum += int(ids.size());
  data.UpdateRedPoint(false);
  data.TryGrantBadgeAfterPick();
  return ids;
}

std::vector<int> CollectCardsMgr::OpenPack(const PackDataModel& pack) {
  // Copied before RemovePack, because the reference may point into the very list from which the
  // pack is taken.
  const int level = pack.packID;
  const bool isXL = pack.isXL;
  const std::string fromWay = pack.formWay;
  Data().RemovePack(pack);
  return TryPickCards(level, isXL, fromWay);
}

// ---------------------------------------------------------------- one card

PickCardResult CollectCardsMgr::PickNewCard() {
  CollectCardsData& data = Data();
  bool isNew = GetIsNewCard();
  // When the wanted pool is empty the other one is used, and isNew turns with it, so that the
  // right limit is lowered below and the result tells the truth. If both are empty, no star can be
  // drawn and the result has card id 0.
  if ((isNew ? data.NewCardPool : data.OldCardPool).empty()) isNew = !isNew;
  const auto& pool = isNew ? data.NewCardPool : data.OldCardPool;
  const int star = GetCardStar(pool);
  const int id = star > 0 ? GetCardId(pool.at(star)) : 0;
  if (id == 0) return {};
  // Reached only with a real card, so a failed draw changes neither the star counts nor the
  // limits.
  data.TryAddNoPickStar(star);
  GachaLimitData& limit = data.gachaLimitData;
  // After a switch of pools this can fall below 0; GetIsNewCard treats everything below 1 as used
  // up.
  --(isNew ? limit.newCardMax : limit.repeatedCardMax);
  --limit.remainCount;
  return {isNew, id};
}

// Drawn out of a bag of new ones and doubles, which is filled again once it is empty.
bool CollectCardsMgr::GetIsNewCard() {
  Data().TryUpdateGachaLimitData();
  const GachaLimitData& limit = Data().gachaLimitData;
  // With one kind used up the other is taken, and with both used up the answer is new.
  if (limit.newCardMax < 1 || limit.repeatedCardMax < 1) return limit.repeatedCardMax < 1;
  // With 3 new ones and 5 doubles left, a number below 3 means new.
  return RandomRange(0, limit.newCardMax + limit.repeatedCardMax) < limit.newCardMax;
}

int CollectCardsMgr::GetCardStar(const CollectCardsData::Pool& pool) {
  CollectCardsData& data = Data();
  std::vector<Chance> stars;
  for (const auto& [star, ids] : pool) {
    const auto* row = CollectCardStarWeightTableAsset.Lookup(star);
    if (!row) continue;
    int weight = row->Weight;
    const auto* bonus = data.IsVxSwitch() ? CollectCardStarWeightPlusTable.Lookup(star) : nullptr;
    // The bonus is added to the weight, not multiplied: with Weight 100, MaxCount 5, AddPercent 20
    // and a count of 8, the star weighs 100 + 3 * 20 = 160. Up to MaxCount nothing is added.
    if (bonus) weight += std::max(data.NoPickStarDic.Get(star) - bonus->MaxCount, 0) * bonus->AddPercent;
    stars.push_back({star, weight});
  }
  return Draw(stars);
}

// Those that would close a book come more often.
int CollectCardsMgr::GetCardId(const std::vector<int>& ids) {
  constexpr float ONLYONE_CARD_RATE = 1.5f, REMAINTWO_CARD_RATE = 1.3f;
  CollectCardsData& data = Data();
  std::vector<Chance> cards;
  for (int id : ids) {
    const auto* card = CollectCardTableAsset.Lookup(id);
    // With the switch off this stays 0, which leaves the rate at 1.
    const int missing = data.IsVxSwitch() ? data.GetBookUnGetCardNumber(card->BookID) : 0;
    const float rate = missing == 1 ? ONLYONE_CARD_RATE : missing == 2 ? REMAINTWO_CARD_RATE : 1;
    // The fraction is cut off, so a weight of 5 at rate 1.5 becomes 7.
    cards.push_back({id, int(float(card->Weight) * rate)});
  }
  return Draw(cards);
}

// ---------------------------------------------------------------- diamond cards

// Each rule draws from its group: when enough has been collected, and by chance.
struct CollectCardsMgr::Draws {
  explicit Draws(CollectCardsData& data) : data(data) {}
  // The cards a rule can still give. Once it has granted MaxTimes cards the list is empty,
  // whatever is left in its group.
  std::vector<Chance> Left(const CollectCardDiamondRuleTableData& rule) const {
    std::vector<Chance> cards;
    if (data.diamondRuleGrantCount.Get(rule.ID) >= rule.MaxTimes) return cards;
    for (const CollectCardTableData& card : CollectCardTableAsset.Rows()) {
      // Cards drawn for this pack aren't in the album yet, since TryPickCards records them only
      // afterwards. HaveCard alone would let two rules give the same one.
      const bool isDrawn = std::ranges::any_of(drawn, [&](const auto& one) { return one.cardId == card.ID; });
      const bool isInGroup = IsDiamondCard(card) && data.diamondCardGroupType.Get(card.ID) == rule.GroupType;
      if (isInGroup && !isDrawn && !data.HaveCard(card.ID)) cards.push_back({card.ID, card.Weight});
    }
    return cards;
  }
  void From(const CollectCardDiamondRuleTableData& rule) {
    const int id = Draw(Left(rule));
    if (id == 0) return;
    // The grant is counted only once a card has been found, so a rule with an empty group loses
    // none.
    data.diamondRuleGrantCount.Set(rule.ID, data.diamondRuleGrantCount.Get(rule.ID) + 1);
    drawn.push_back({true, id});
  }
  // The number of grants so far picks the threshold: with thresholds 10 and 25 and one grant made,
  // progress must reach 25. Grants by chance count as well and use up a threshold. Past the end of
  // the list nothing is guaranteed, and the rare group is left to chance entirely.
  bool IsGuaranteed(const CollectCardDiamondRuleTableData& rule) const {
    const size_t granted = size_t(data.diamondRuleGrantCount.Get(rule.ID));
    const int progress =
        rule.GroupType == DiamondGroupBasic ? data.GetActiveCardNumber() : data.totalGetCardNum;
    return rule.GroupType != DiamondGroupRare && granted < rule.GuaranteeThresholdList.size() &&
           progress >= rule.GuaranteeThresholdList[granted];
  }
  CollectCardsData& data;
  std::vector<PickCardResult> drawn;
};

std::vector<PickCardResult> CollectCardsMgr::TryPickDiamondCards(int packLevel) {
  constexpr int DiamondProbabilityBase = 10000;
  if (GetCurrentRound() < 2 || !Data().EnsureDiamondCardGroups()) return {};
  std::vector<const CollectCardDiamondRuleTableData*> rules;
  for (const auto& rule : CollectCardDiamondRuleTableAsset.Rows()) {
    if (rule.PackLevel == packLevel) rules.push_back(&rule);
  }
  // Guaranteed draws run in order of ID, which settles who goes first when two rules share a
  // group.
  std::ranges::sort(rules, {}, &CollectCardDiamondRuleTableData::ID);
  Draws draws(Data());
  for (const auto* rule : rules) {
    // One card at most for each rule and pack, even if progress has passed several thresholds; the
    // next one has to wait for another pack.
    if (draws.IsGuaranteed(*rule)) draws.From(*rule);
  }
  std::vector<Chance> chances;
  int total = 0;
  for (const auto* rule : rules) {
    // Checked after the guaranteed draws, which may have emptied a group or used up a rule. Such a
    // rule adds nothing to the total, so its share is not passed on to the others.
    if (rule->Prob < 1 || draws.Left(*rule).empty()) continue;
    chances.push_back({rule->ID, rule->Prob});
    total += rule->Prob;
  }
  // One more card at most comes by chance. Rules with Prob 300 and 200 give a total of 500 in
  // 10000, and Draw then splits it 3 to 2. A total of 0 can't pass, so the lookup isn't made with
  // an empty list.
  if (RandomRange(0, DiamondProbabilityBase) < total) {
    draws.From(*CollectCardDiamondRuleTableAsset.Lookup(Draw(chances)));
  }
  return draws.drawn;
}

// ---------------------------------------------------------------- what may be asked for, or chosen

int CollectCardConfigExtend::GetWildCardType(int rewardId) {
  const auto* product = BoostProductTableAsset.Lookup(rewardId);
  // An unknown product, or one whose ExtParam is below 1, counts as gold.
  const bool isGold = rewardId == GoldWildCardRewardId || !product || product->ExtParam < 1;
  return isGold ? WildCardTypeGold : product->ExtParam;
}

bool CollectCardsMgr::IsRequestableCard(int cardId) const {
  const auto* card = CollectCardTableAsset.Lookup(cardId);
  return card && CanGiftOrRequest(*card) && !Data().HaveCard(cardId);
}
bool CollectCardsMgr::HasAnyRequestableCard() const {
  return std::ranges::any_of(CollectCardTableAsset.Rows(),
                             [this](const auto& card) { return IsRequestableCard(card.ID); });
}

bool CollectCardsMgr::IsChooseableCard(int cardId, int wildCardType) const {
  const auto* card = CollectCardTableAsset.Lookup(cardId);
  if (!card || Data().HaveCard(cardId) || !IsAvailableInRound(*card, GetCurrentRound())) return false;
  const int type = GetEffectiveCardType(*card);
  const auto* rule = CollectCardWildCardRuleTableAsset.Lookup(wildCardType);
  // Without a rule row gold takes any missing card of the round, and other types only normal
  // cards.
  if (!rule) return wildCardType == WildCardTypeGold || type == CardTypeNormal;
  // The card's type must be among the bits of the rule's mask, and both star limits are inclusive.
  return (GetCardTypeMask(type) & rule->AllowedCardTypeMask) && card->StarLv >= rule->MinStar &&
         card->StarLv <= rule->MaxStar;
}

// Those of the most stars first.
template <class Test>
static std::vector<int> CardsWith(const CollectCardBookTableData& book, Test test) {
  // A copy, so the table's own list keeps its cards and their order.
  std::vector<int> ids = book.CardIDList;
  std::erase_if(ids, [&](int id) { return !test(id); });
  // Cards with equal stars stay in the book's order. The lookup needs no check for null as long as
  // the test turns down ids without a row, as both callers' tests do.
  std::ranges::stable_sort(ids, std::greater(),
                           [](int id) { return CollectCardTableAsset.Lookup(id)->StarLv; });
  return ids;
}
std::vector<int> CollectCardsMgr::GetChooseableCardIds(const CollectCardBookTableData& book,
                                                       int wildCardType) const {
  return CardsWith(book, [&](int id) { return IsChooseableCard(id, wildCardType); });
}
std::vector<int> CollectCardsMgr::GetRequestableCardIds(const CollectCardBookTableData& book) const {
  return CardsWith(book, [&](int id) { return IsRequestableCard(id); });
}
bool CollectCardsMgr::HasAnyChooseableCard(int wildCardType) const {
  return std::ranges::any_of(CollectCardTableAsset.Rows(),
                             [&](const auto& card) { return IsChooseableCard(card.ID, wildCardType); });
}

}  // namespace cards
