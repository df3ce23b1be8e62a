/*
 * Compares the loaded card tables with the fixed shape of the album and gathers a line for each
 * mistake instead of stopping at the first. Packs, diamond rules and wild cards are checked on
 * their own; the checks of cards and books run only when both of those tables have rows. Validate
 * keeps whether the list came out empty, and CollectCardsData asks for that before it calls a book
 * or the album complete. So Validate has to run after the tables are loaded, and again whenever
 * they change.
 */
#include <algorithm>
#include <map>
#include <set>

#include "cards/CardTables.h"
#include "cards/CollectCardsData.h"
#include "config/tables/GlobalConfigTable.h"
#include "engine/base/Format.h"

namespace cards {

using engine::Format;
using namespace CollectCardConfigExtend;
using namespace config::GameTable;

namespace {

// The mask is 1 + 2 + 4, the bits that GetCardTypeMask gives for normal, gold and diamond cards.
constexpr int kProbabilityBase = 10000, kValidCardTypeMask = 7;

using Mistakes = std::vector<std::string>;

void CheckPacks(Mistakes& mistakes) {
  const auto& packs = CollectCardPackTableAsset;
  // An empty table gives one line and ends the check, as everything after it would only repeat the
  // same cause.
  if (packs.IsEmpty()) return mistakes.push_back("CollectCardPackTable 未加载或为空");
  // Level 3 is the only one that must exist; 1, 2 and 4 may be absent, but no other level may
  // appear.
  if (!packs.Lookup(3)) mistakes.push_back("CollectCardPackTable 缺少集卡开轮免费卡包 3");
  for (const auto& pack : packs.Rows()) {
    if (pack.ID < 1 || pack.ID > 4) {
      mistakes.push_back(Format("CollectCardPackTable 仅允许 1~4 级，当前包含 {0}", pack.ID));
    }
  }
}

void CheckDiamondRules(Mistakes& mistakes) {
  const auto& rules = CollectCardDiamondRuleTableAsset.Rows();
  if (rules.empty()) return mistakes.push_back("CollectCardDiamondRuleTable 未加载或为空");
  std::map<int, int> probabilities;
  // Chances are summed by pack level, because rules for the same level share its 10,000. Two rules
  // of 6,000 and 5,000 each pass the range check below, yet their sum of 11,000 is reported here;
  // exactly 10,000 is allowed.
  for (const auto& rule : rules) probabilities[rule.PackLevel] += rule.Prob;
  for (const auto& [level, sum] : probabilities) {
    if (level != 3 && level != 4) {
      mistakes.push_back(Format("钻石卡规则只能绑定 3/4 级卡包，当前为 {0}", level));
    }
    if (sum > kProbabilityBase) {
      mistakes.push_back(Format("卡包 {0} 的钻石卡概率和超过 {1}", level, kProbabilityBase));
    }
  }
  for (const auto& rule : rules) {
    if (rule.GroupType < DiamondGroupBasic || rule.GroupType > DiamondGroupRare) {
      mistakes.push_back(Format("钻石规则 {0} GroupType 只能为 1(基础)/2(深度)/3(稀有)", rule.ID));
    }
    if (rule.Prob < 0 || rule.Prob > kProbabilityBase) {
      mistakes.push_back(Format("钻石规则 {0} Prob 超出 0~{1}", rule.ID, kProbabilityBase));
    }
    if (rule.MaxTimes < 1) mistakes.push_back(Format("钻石规则 {0} MaxTimes 必须大于 0", rule.ID));
    // Starting from 0 makes the first threshold at least 1. Each value is compared with its direct
    // neighbour, even a wrong one: in 5, 3, 4 only the 3 is reported, since 4 is above 3. An empty
    // list passes.
    int before = 0;
    for (int threshold : rule.GuaranteeThresholdList) {
      if (threshold <= before) {
        mistakes.push_back(Format("钻石规则 {0} 保底阈值必须严格递增且大于 0", rule.ID));
      }
      before = threshold;
    }
  }
}

void CheckWildCards(Mistakes& mistakes) {
  const auto& rules = CollectCardWildCardRuleTableAsset.Rows();
  if (rules.empty()) return mistakes.push_back("CollectCardWildCardRuleTable 未加载或为空");
  for (const auto& rule : rules) {
    if (rule.WildType < 1) mistakes.push_back("万能卡 WildType 必须大于 0");
    // Any mix of the three bits is allowed, such as 3 for normal and gold, but a rule that allows
    // no type at all is a mistake.
    if (rule.AllowedCardTypeMask < 1 || rule.AllowedCardTypeMask > kValidCardTypeMask) {
      mistakes.push_back(Format("万能卡 {0} AllowedCardTypeMask 非法", rule.WildType));
    }
    if (rule.MinStar < 1 || rule.MaxStar < rule.MinStar) {
      mistakes.push_back(Format("万能卡 {0} 星级区间非法", rule.WildType));
    }
  }
}

// Each card from 1 on lies in one normal book, and knows which.
bool HasExactBaseCardConfig() {
  std::set<int> seen;
  for (int id = 1; id <= BaseBookCount; ++id) {
    const auto* book = CollectCardBookTableAsset.Lookup(id);
    if (!book || book->CardIDList.size() != CardsPerBook) return false;
    for (int cardId : book->CardIDList) {
      const auto* card = CollectCardTableAsset.Lookup(cardId);
      if (cardId < 1 || cardId > BaseCardCount || !card || card->BookID != id) return false;
      // A card that turns up a second time, in the same book or another, fails here. As 15 books
      // of 9 different cards make 135, and each id lies within 1 to 135, none can be missing at
      // the end; this holds only while the three constants fit together.
      if (!seen.insert(cardId).second) return false;
    }
  }
  return true;
}

void CheckDiamondBook(Mistakes& mistakes) {
  const auto* book = CollectCardBookTableAsset.Lookup(DiamondBookId);
  if (!book) return mistakes.push_back(Format("缺少 ID={0} 的钻石卡册", DiamondBookId));
  if (book->CardIDList.empty()) return mistakes.push_back(Format("钻石卡册 {0} 未配置卡牌", DiamondBookId));
  const std::set<int> listed(book->CardIDList.begin(), book->CardIDList.end());
  // Meant for sets: nine different ids within 136 to 144 must be all nine of them. With repeats,
  // the size would prove nothing.
  const auto isExact = [](const auto& ids) {
    return ids.size() == DiamondCardCount && std::ranges::all_of(ids, &IsExpectedDiamondCardId);
  };
  // The raw length is compared as well, because the set hides repeats: ten entries with 140 twice
  // would still make an exact set.
  if (book->CardIDList.size() != DiamondCardCount || !isExact(listed)) {
    mistakes.push_back(Format("钻石卡册 {0} 必须且只能包含卡牌 {1}~{2}", DiamondBookId, FirstDiamondCardId,
                              LastDiamondCardId));
  }
  // These are gathered from the cards' own BookID, not from the book's list, so that the two sides
  // can be held against each other in both directions.
  std::set<int> diamonds;
  for (const auto& card : CollectCardTableAsset.Rows()) {
    if (IsDiamondCard(card)) diamonds.insert(card.ID);
  }
  if (!isExact(diamonds)) {
    mistakes.push_back(Format("钻石卡配置必须且只能是 {0}~{1}，并归属卡册 {2}", FirstDiamondCardId,
                              LastDiamondCardId, DiamondBookId));
  }
  for (int id : book->CardIDList) {
    const auto* card = CollectCardTableAsset.Lookup(id);
    if (!card) {
      mistakes.push_back(Format("钻石卡册 {0} 包含不存在的卡牌 {1}", DiamondBookId, id));
    } else if (!IsDiamondCard(*card)) {
      mistakes.push_back(Format("钻石卡册 {0} 包含归属卡册 {1} 的卡牌 {2}", DiamondBookId, card->BookID, id));
    }
  }
  for (int id : diamonds) {
    if (!listed.contains(id)) {
      mistakes.push_back(Format("钻石卡 {0} 未加入钻石卡册 {1} 的 CardIDList", id, DiamondBookId));
    }
  }
  for (const auto& other : CollectCardBookTableAsset.Rows()) {
    if (IsDiamondBook(other)) continue;
    // The set keeps a card that is listed twice in one book from being reported twice.
    for (int id : std::set(other.CardIDList.begin(), other.CardIDList.end())) {
      if (IsExpectedDiamondCardId(id)) {
        mistakes.push_back(Format("普通卡册 {0} 不得包含钻石卡 {1}", other.ID, id));
      }
    }
  }
}

template <class Rows>
int CountIn(const Rows& rows, int round) {
  // Serves cards and books alike, through the two overloads of IsAvailableInRound.
  return int(std::ranges::count_if(rows, [&](const auto& row) { return IsAvailableInRound(row, round); }));
}

void CheckCounts(Mistakes& mistakes) {
  const auto& all = CollectCardTableAsset.Rows();
  const auto& books = CollectCardBookTableAsset.Rows();
  // Round 2 stands for all later ones, since availability only asks whether the round is above 1.
  // The totals also catch surplus rows that no book lists, which the checks by book don't see.
  if (CountIn(all, 1) != BaseCardCount || CountIn(all, 2) != TotalCardCount) {
    mistakes.push_back(
        Format("集卡完成数量配置错误：第一轮应为 {0} 张，第二轮及以后应为 {1} 张，当前为 {2}/{3}",
               BaseCardCount, TotalCardCount, CountIn(all, 1), CountIn(all, 2)));
  }
  if (CountIn(books, 1) != BaseBookCount || CountIn(books, 2) != TotalBookCount) {
    mistakes.push_back(
        Format("集卡卡册数量配置错误：第一轮应为 {0} 册，第二轮及以后应为 {1} 册，当前为 {2}/{3}",
               BaseBookCount, TotalBookCount, CountIn(books, 1), CountIn(books, 2)));
  }
}

// One that is never drawn keeps the album open for ever.
void CheckThatAllAreDrawn(Mistakes& mistakes) {
  constexpr int kSeasons = 8;
  for (const auto& card : CollectCardTableAsset.Rows()) {
    const auto* star = CollectCardStarWeightTableAsset.Lookup(card.StarLv);
    // Diamond cards need a weight of their own but no row for their stars; other cards need both
    // to be at least 1.
    if (card.Weight < 1 || (!IsDiamondCard(card) && (!star || star->Weight < 1))) {
      mistakes.push_back(Format("card {0} has no weight and is never drawn", card.ID));
    }
  }
  for (int season = 0; season < kSeasons; ++season) {
    for (int stage : {1, 2}) {
      const int size = CollectCardsData::StageSize(stage), count = int(CardsOfStage(stage, season).size());
      // A stage without cards in a season is skipped. With 9 cards, sizes from 1 to 9 pass, and 0
      // or 10 is reported.
      if (count > 0 && (size < 1 || size > count)) {
        mistakes.push_back(
            Format("season {0}: stage {1} takes {2} of its {3} cards, and the others are never drawn",
                   season + 1, stage, size, count));
      }
    }
  }
}

}  // namespace

std::vector<std::string> CollectCardConfigValidator::FindMistakes() {
  Mistakes mistakes;
  CheckPacks(mistakes);
  CheckDiamondRules(mistakes);
  CheckWildCards(mistakes);
  // Without these rows each lookup would fail and bury the real cause under lines about single
  // cards. A missing card table is named first, and the book table only once cards are there.
  if (CollectCardTableAsset.IsEmpty()) {
    mistakes.push_back("CollectCardTable 未加载");
  } else if (CollectCardBookTableAsset.IsEmpty()) {
    mistakes.push_back("CollectCardBookTable 未加载");
  } else {
    if (!HasExactBaseCardConfig()) {
      mistakes.push_back(Format("普通卡册配置必须为 1~{0}，每册 {1} 张；卡牌必须无重复覆盖 1~{2} 且归属一致",
                                BaseBookCount, CardsPerBook, BaseCardCount));
    }
    CheckDiamondBook(mistakes);
    CheckCounts(mistakes);
    CheckThatAllAreDrawn(mistakes);
  }
  return mistakes;
}

// The flag starts as false and is set anew by each call, so a later load with mistakes takes an
// earlier approval back.
bool CollectCardConfigValidator::Validate() { return s_isValid = FindMistakes().empty(); }

}  // namespace cards
