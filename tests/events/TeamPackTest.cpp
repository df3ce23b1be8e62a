// The team's bags: each is sold once in a run, and brings the others a gift.
#include "events/teampack/TeamPackManager.h"
#include "events/teampack/UICtrlTeamDialogShareTeamPack.h"
#include "social/teams/M3UnChatInfo.h"
#include "social/teams/TeamChat.h"
#include "social/teams/TeamConnection.h"
#include "support/Purchases.h"
#include "support/TeamEvents.h"

namespace {

using namespace events;
using core::DateTime;

// Before each test the constructor opens a run on a Friday and has the store answer "paid", so a
// test only names the bags to buy. The manager is asked what is still on sale, while the gifts are
// counted on the server's side.
struct TeamPackTest : tests::TeamEvents, tests::Purchases {
  TeamPackManager& offer = TeamPackManager::Instance();
  TeamPackTest() {
    Begin(DateTime(2026, 3, 20, 1));  // a Friday
    Answer("paid");
  }
  void BuyBag(int ware) {
    Buy(ware);  // on the shop's page, which names no run
    Purchases::Wait(2);
    Settle();
  }
  // Counts the rows that reached the server's chat table for team T1, so a gift that exists only
  // on the phone doesn't pass.
  size_t Gifts() { return server.Rows("select * from chat where kind='share' and clan_id='T1'").size(); }
};

TEST_F(TeamPackTest, EachBagIsSoldOnceAndBringsTheTeamAGift) {
  ASSERT_TRUE(offer.IsOpen());
  BuyBag(163);
  EXPECT_TRUE(offer.GetTeamPackBuyState(163));
  EXPECT_FALSE(offer.GetTeamPackBuyState(164));
  // The share may reach the server after the purchase has settled, so the count is waited for.
  EXPECT_TRUE(Comes([&] { return Gifts() == 1; }));
  BuyBag(164);
  EXPECT_TRUE(offer.IsOpen());
  BuyBag(165);
  EXPECT_FALSE(offer.IsOpen());
  EXPECT_TRUE(Comes([&] { return Gifts() == 3; }));
}

TEST_F(TeamPackTest, TheOthersGetTheirGiftWhateverBecomesOfTheConnection) {
  size_t given = 0;
  // A bag is sold once in a run, so each fault gets a bag of its own. The count must rise by
  // exactly one: a gift lost with the connection leaves it too low, one sent again too high.
  for (const auto& [fault, ware] : {std::pair{"cut", 163}, {"lost", 164}, {"fail", 165}}) {
    server.Next("10041", fault);
    BuyBag(ware);
    Connect();
    Settle();
    EXPECT_EQ(Gifts(), ++given) << fault;
  }
}

// Also for its buyer, who sees how many have taken their gift.
TEST_F(TeamPackTest, TheChatShowsWhatAMateHasBoughtForAll) {
  // The end lies 9000 after now, so neither share has run out when the chat is read.
  const std::string now = std::to_string(social::TeamNow()), end = std::to_string(social::TeamNow() + 9000);
  for (const char* uid : {"P1", "P2"})
    server.Rows("insert into chat(clan_id, uid, time, kind, until, more) values('T1', '" + std::string(uid) +
                "', " + now + ", 'share', " + end + ", '{\"share_type\": 12}')");
  social::TeamChat::Instance().Refresh();
  Settle();
  const std::vector<social::M3ChatInfo> chat = *social::M3UnChatInfo::Instance().list;
  const auto isShown = [](const auto& message) { return UICtrlTeamDialogShareTeamPack::Shows(message); };
  // Both shares are shown, yet just one of them counts as a reward below.
  EXPECT_EQ(std::ranges::count_if(chat, isShown), 2);
  EXPECT_EQ(social::TeamShares::Instance().SeasonShareRewardCount(), 1);
}

TEST_F(TeamPackTest, IsOnlyForWhoIsInATeam) {
  JoinTeam("");
  EXPECT_FALSE(offer.IsOpen());
}

}  // namespace
