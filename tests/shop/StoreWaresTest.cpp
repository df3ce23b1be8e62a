// Which few wares a player sees first who lacks coins in the middle of something.
#include "shop/page/StoreWares.h"

#include "support/Player.h"

namespace {

using namespace shop;

// "c2 n3": coins of price step 2, a pack of step 3. b: gift bag, d: double gift bags, t: team's pack, f: for who has
// never bought, s: the sweet one.
std::vector<Ware> Wares(const std::string& letters) {
  using enum EnStoreWaresType;
  const std::map<char, EnStoreWaresType> types{{'c', Coin},           {'n', Normal},    {'b', GiftBag},
                                               {'d', DoubleGiftBags}, {'t', TeamPacks}, {'f', FantasticPack},
                                               {'s', SweetPack}};
  std::vector<Ware> wares;
  for (size_t at = 0; at < letters.size(); at += 3) {
    ShopTableData row;
    row.Type = types.at(letters[at]);
    row.GoodsRank = letters[at + 1] - '0';
    row.Name = letters.substr(at, 2);
    row.ContentIndex = 914101;
    wares.push_back(std::make_shared<StoreWaresInfo>(row));
  }
  return wares;
}

std::string Names(const std::vector<Ware>& wares) {
  std::string names;
  for (const Ware& ware : wares) names += (names.empty() ? "" : " ") + ware->Name;
  return names;
}

TEST(StoreWaresTest, SelectsWhatSuitsThePlayer) {
  tests::LoadRewardTables();
  const struct {
    const char* listed;
    int rank;
    const char* selected;
  } cases[] = {
      {"n1 n2 c1 c2 c3 n3", 0, "n1 n2 c1 c2"},  // nothing is known of him
      {"n3 n2 n1 c1 c2 c3", 2, "n3 n2 c2 c3"},
      {"n3 n2 n1 c1 c2 c3 c4", 3, "n3 n2 c2 c3"},  // the dearest packs: coins a step lower beside them
      {"n1 c1 c2 n1 c1", 1, "n1 c1 c2 c1"},        // a second pack comes only near the top
      {"b0 n2 n1 c1 c2 c3", 1, "b0 n1 c1 c2"},     // beside an offer packs fit exactly
      {"b0 b0 b0 c1 c2", 1, "b0 b0 b0"},           // three offers are enough
      {"d0 t0 n1 c1 c2 c3", 1, "d0 t0 n1 c1"},     // these two share a place
      {"f0 n1 n2 c1 c2 c3", 0, "f0 n1 c1 c2"},
      {"b0 c1 c2 c3 d0 n3 n2 n1 c4", 1, "b0 c1 c2"},  // the first coins stand above most offers
      {"c1 c2 c3 n3 n2 n1 c4", 2, "c2 c3 n3"},
  };
  for (const auto& [listed, rank, selected] : cases) {
    EXPECT_EQ(Names(SelectForFold(Wares(listed), rank, 3)), selected) << listed << ", " << rank;
  }
}

}  // namespace
