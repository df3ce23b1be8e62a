// What earlier versions kept of the player's accounts elsewhere.
#include "account/LinkedAccountsData.h"
#include "engine/base/Log.h"
#include "support/Player.h"

namespace {

using namespace account;

struct LinkedAccountsTest : tests::Player {
  engine::LogCapture log;
  LinkedAccountsData& data = LinkedAccountsData::Instance();
  // The list belongs to a singleton, so each test begins by emptying it.
  LinkedAccountsTest() { data.accounts.Clear(); }
  std::string All() const {
    std::string all;
    for (const ChannelAccountInfo& each : data.accounts) {
      all += core::NameOf(LoginChannelType(each.channel_type.Get())) + " " + each.uid.Get() + ", ";
    }
    return all;
  }
};

TEST_F(LinkedAccountsTest, TheOneOfOldIsTakenOverAsWhatItWas) {
  // The Apple id only decides the kind of account; the uid still comes from ChannelUid, hence
  // "apple 7" and not "apple a7". Without an Apple id, a token makes it a Facebook account;
  // without a uid there is nothing to take over.
  const struct {
    const char *uid, *appleId, *token, *linked;
  } cases[] = {{"7", "", "proof", "facebook 7, "},
               {"7", "a7", "proof", "apple 7, "},
               {"7", "", "", ""},  // nothing tells where
               {"", "", "proof", ""}};
  for (const auto& each : cases) {
    data.accounts.Clear();
    user().ChannelUid = each.uid, user().AppleUserIdKey = each.appleId, user().ChannelToken = each.token;
    data.InitializeAndMigrateOldData();
    EXPECT_EQ(All(), each.linked);
    // The old fields are still filled in at the second run, so it is the data itself that has to
    // remember that they were taken over.
    data.RemoveChannel(LoginChannelType::facebook);
    data.InitializeAndMigrateOldData();
    EXPECT_EQ(All().find("facebook"), std::string::npos) << "who has signed out isn't signed in by it again";
  }
}

TEST_F(LinkedAccountsTest, AListThatWasATextIsReadOnce) {
  user().LinkedAccountsDataJson =
      R"([{"channel_type":4,"uid":"mail"},{"channel_type":0,"uid":"7","qn_uid":"P1"},{"channel_type":4,"uid":"x"}])";
  data.InitializeAndMigrateOldData();
  EXPECT_EQ(All(), "facebook 7, ");
  EXPECT_EQ(data.GetChannelAccount(LoginChannelType::facebook)->qn_uid, "P1");
  // A text that can't be read leaves the list alone, also after a restart. Of the first text only
  // the entry of type 0 was taken, together with its qn_uid; both of type 4 were passed over.
  user().LinkedAccountsDataJson = "no list";
  data.InitializeAndMigrateOldData();
  Restart();
  EXPECT_EQ(All(), "facebook 7, ");
}

}  // namespace
