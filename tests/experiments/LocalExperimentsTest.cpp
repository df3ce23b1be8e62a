// Experiments without a server: what the phone decides by itself, reads from the content, and keeps.
#include <gmock/gmock.h>

#include "core/utils/Ciphers.h"
#include "core/utils/Random.h"
#include "experiments/AesTool.h"
#include "experiments/ConfigFetch.h"
#include "experiments/LocalTests.h"

namespace {

using namespace experiments;

// Every complaint of the reader goes to the list if a test hands one in. Without a list they are
// dropped, so a slip in a test's own JSON shows only as a later expectation that fails.
LocalConfig ReadConfig(const std::string& json, std::vector<std::string>* mistakes = nullptr) {
  return LocalConfig::Read(Json::Parse(json), [&](const std::string& mistake) {
    if (mistakes) mistakes->push_back(mistake);
  });
}

TEST(LocalExperimentsTest, SharesAreThoseOfTheConfiguration) {
  // The order also names "gone", for which there is no set, and the choice has to pass over it and
  // still find "rest".
  const LocalConfig config = ReadConfig(R"({"testSets": {"t": {
      "first": {"ratio": 20, "cases": [{"caseId": "A"}, {"caseId": "B"}]},
      "rest": {"ratio": 100, "cases": [{"caseId": "C"}]}}}, "testSetOrder": {"t": ["first", "gone", "rest"]}})");
  std::map<std::string, int> players;
  for (int i = 0; i < 10'000; ++i) {
    // The upper end is not drawn, so segments run from 0 to 99. The first set takes 20 of 100
    // players and halves them between A and B; the other 80 go on to "rest", whose ratio of 100
    // takes whoever reaches it.
    const int segment = core::Utils::RandomRange(0, 100);
    ++players[LocalTests::Choose(config.TestSets.TopicIdToTestSets.at("t"), {}, segment)->CaseId];
  }
  // By chance alone a count of 1000 in 10,000 strays by about 30 and one of 8000 by about 40, so
  // these margins are more than three times that.
  EXPECT_NEAR(players["A"], 1000, 100);
  EXPECT_NEAR(players["B"], 1000, 100);
  EXPECT_NEAR(players["C"], 8000, 150);
}

TEST(LocalExperimentsTest, AudiencesAreChosenByWhatThePhoneIs) {
  const LocalTests::Facts facts{{"timeZone", 28800},
                                {"region", "US"},
                                {"deviceBrand", "Pixel"},
                                {"appVersion", "2.10.0"},
                                {"osVersion", "editor"}};
  // Each row is one fact, the conditions on it and whether this phone passes. Text is compared
  // without regard to case, "over" matches no plain word, and several conditions must all hold
  // unless the operation is "either". Versions go by their numbers: 2.10.0 is over 2.9.5, which
  // plain text would deny, and equals 2.10. "editor" is no version and so is not over 8, while a
  // fact that the phone lacks, deviceModel, counts as different from "x".
  struct {
    const char *fact, *audience;
    bool isMatch;
  } const cases[] = {
      {"region", R"({"conditions": [{"operator": "same", "value": "us"}]})", true},
      {"region", R"({"conditions": [{"operator": "within", "value": ["de", "us"]}]})", true},
      {"region", R"({"conditions": [{"operator": "outside", "value": ["de", "us"]}]})", false},
      {"region", R"({"conditions": [{"operator": "over", "value": "aa"}]})", false},
      {"region",
       R"({"operation": "either", "conditions": [{"operator": "same", "value": "de"}, {"operator": "same", "value": "us"}]})",
       true},
      {"region",
       R"({"conditions": [{"operator": "same", "value": "de"}, {"operator": "same", "value": "us"}]})",
       false},
      {"appVersion",
       R"({"conditions": [{"operator": "overEqual", "value": "2.10"}, {"operator": "under", "value": "2.11"}]})",
       true},
      {"appVersion", R"({"conditions": [{"operator": "over", "value": "2.9.5"}]})", true},
      {"appVersion", R"({"conditions": [{"operator": "within", "value": ["2.10", "3"]}]})", true},
      {"osVersion", R"({"conditions": [{"operator": "over", "value": "8"}]})", false},
      {"timeZone", R"({"conditions": [{"operator": "same", "value": 28800}]})", true},
      {"timeZone", R"({"conditions": [{"operator": "underEqual", "value": 0}]})", false},
      {"deviceModel", R"({"conditions": [{"operator": "different", "value": "x"}]})", true},
  };
  for (const auto& [fact, audience, isMatch] : cases) {
    // The only set has a ratio of 100 and is asked with segment 0, so nothing but the audience can
    // turn the player away, and a null choice means just that.
    const LocalConfig config = ReadConfig(
        std::string(
            R"({"testSets": {"t": {"s": {"ratio": 100, "cases": [{"caseId": "A"}], "audiences": {")") +
        fact + R"(": )" + audience + R"(}}}}, "testSetOrder": {"t": ["s"]}})");
    EXPECT_EQ(LocalTests::Choose(config.TestSets.TopicIdToTestSets.at("t"), facts, 0) != nullptr, isMatch)
        << audience;
  }
}

TEST(LocalExperimentsTest, AWrongValueCostsNoOther) {
  std::vector<std::string> mistakes;
  const LocalConfig config = ReadConfig(R"({"app": {"vxId": "many", "events": ["a", 5]}, "topics": [
      {"topicId": "odd", "type": "weekly"},
      {"topicId": "t", "variations": [{"name": "a", "type": "double", "value": "x"}, {"name": "b", "type": "boolean", "value": "True"},
                                      {"name": "c", "type": "string", "values": ["one", "two"]}]}]})",
                                        &mistakes);
  // One complaint each for "many", the 5 among the events, the type "weekly" and the double "x".
  EXPECT_THAT(mistakes, testing::SizeIs(4));
  ASSERT_EQ(config.Topics.size(), 1u);
  // The topic outlives its bad variation: "a" is left out, the text "True" becomes a boolean, and
  // "c" takes the first of its values.
  EXPECT_EQ(config.Topics[0].Case.KeyToXMap, Json::Parse(R"({"b": true, "c": "one"})"));
}

TEST(LocalExperimentsTest, CiphersGiveBackTheWholeTextOrNone) {
  // These 45 bytes fill two blocks of 16 and leave 13 over, so each mode also has to deal with a
  // last block that is not full. They don't end in a zero byte, which padding with zeros could not
  // tell from its own.
  const std::string text = "topics, and more topics than fit into a block";
  for (const char* mode :
       {"CBC_PKCS7", "ecb_ansix923", "CFB_ISO10126", "OFB_PKCS7", "CBC_ZEROS", "CTS_PKCS7"}) {
    // The name of a mode is read in capitals or small letters, and ECB takes the last argument
    // without using it for its result to come back whole.
    const AesTool tool("0123456789abcdef", mode, "fedcba9876543210");
    EXPECT_EQ(tool.DecryptToBytes(tool.EncryptToBytes(text)), text) << mode;
  }
  const AesTool tool("0123456789abcdef", "ECB_PKCS7");
  const std::string bytes = tool.EncryptToBytes(text);
  EXPECT_EQ(bytes, core::Utility::Encrypt128(text, "0123456789abcdef"));
  // Two whole blocks decrypt, but the second ends in the "t" of "fit", which can't be the end of
  // PKCS7 padding. This is how a text that was cut off is noticed.
  EXPECT_THROW(tool.DecryptToBytes(bytes.substr(0, 32)), std::invalid_argument);
  // 30 bytes are not a whole number of blocks.
  EXPECT_THROW(tool.DecryptToBytes(bytes.substr(0, 30)), std::invalid_argument);
  // With a wrong key only the padding gives it away. By chance it could look right, but key and
  // text are fixed here, so the outcome is the same in each run.
  EXPECT_THROW(AesTool("0123456789abcdee", "ECB_PKCS7").DecryptToBytes(bytes), std::invalid_argument);
  EXPECT_THROW(AesTool("short", "ECB_PKCS7"), std::invalid_argument);
}

// Players' phones have these texts.
TEST(LocalExperimentsTest, RecordsKeepTheirForm) {
  // The example only tells the type. Reading a text and writing it again must give the same
  // characters, which ties down the short names, their order, the 1.0 that stays a double and the
  // quote and ampersand that stay unescaped.
  const auto check = [](auto example, const std::string& text) {
    const auto read = FromText<decltype(example)>(text);
    ASSERT_TRUE(read) << text;
    EXPECT_EQ(StringFormat(*read), text);
  };
  check(CurrentCase(), R"({"ti":"O'Brien","id":false,"ci":"A"})");
  check(TopicCase(),
        R"({"ti":"t","ci":"A","id":false,"cfi":"c","cfh":"h","map":[{"k":"x","t":"double","v":1.0},)"
        R"({"k":"y","t":"string","v":"a&b"},{"k":"z","t":"bool","v":true}]})");
  check(TopicMeta(), R"({"ti":"t","tt":"b","tn":"","tags":["new"]})");
  check(TopicUpdateInfo(), R"({"ti":"t","ci":"","lfst":"12/18/2026 09:52:18","id":true,"cfi":""})");
  check(AppEventMeta(), R"({"en":"game_start"})");
  check(EventData(),
        R"({"ntf":true,"en":"game_start","ts":"12/18/2026 09:52:18","ei":"1-2","ci":"A","ev":0.5,"sid":"3",)"
        R"("params":{"game_level":"{\"t\":\"b\",\"v\":12}"},"tid":"7","tgs":["a","b"]})");
  // A record without its case, an empty object and a list give no value at all rather than one
  // that is half filled.
  for (const char* unusable : {R"({"ti":"t","id":true})", "{}", "[]"})
    EXPECT_FALSE(FromText<CurrentCase>(unusable));
  EXPECT_FALSE(FromText<TopicMeta>(R"({"ti":"t","tt":"z","tn":""})"));
  // "paid" stands before "level" and must stay there, so the properties may not be sorted by name.
  const std::string properties = R"({"v":3,"p":{"paid":{"ct":"c","v":true},"level":{"ct":"d","v":7}}})";
  EXPECT_EQ(StringFormat(CustomUserPropertiesFormat(properties)), properties);
}

TEST(LocalExperimentsTest, AFormStaysWholeWhateverPlayersAreCalled) {
  const std::string body = VxServer::GetBody(Json::Object{{"name", "a&b=c+d 100% \"é\""}, {"big", 1e30}});
  // Seven fields are joined by six ampersands, each with one equals sign. Any more would come from
  // the player's name and would split the message in two.
  EXPECT_EQ(std::ranges::count(body, '&'), 6);
  EXPECT_EQ(std::ranges::count(body, '='), 7);
  const size_t start = body.find("message=") + 8;
  EXPECT_EQ(Json::Parse(body.substr(start, body.find('&', start) - start)),
            Json::Parse(R"({"name": "a&b=c+d 100% \"é\"", "big": 1e30})"));
}

TEST(LocalExperimentsTest, OnTheFirstDayTheServerIsAskedLessAndLess) {
  // The answer lies strictly after the time that is done: 45 leads to 60, but 120, itself one of
  // the times, leads on to 300. With -1 the first request is due at once.
  for (const auto& [done, next] :
       {std::pair(-1, 0), {0, 30}, {45, 60}, {65, 120}, {120, 300}, {300, 1020}, {5000, 26220}})
    EXPECT_EQ(ConfigFetch::NextTriggerTime(done), next);
}

}  // namespace
