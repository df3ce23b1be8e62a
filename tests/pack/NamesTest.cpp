/*
 * Checks how one pattern with braces becomes a family of names with their values, and how such
 * values are put into a JSON entry.
 */
#include "paint/Names.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// Puts a name and its values into one text, as in "cup_9a 9 a".
std::vector<std::string> NamesOf(const std::string& pattern) {
  std::vector<std::string> names;
  for (const pack::ExpandedName& name : pack::ExpandNames(pattern)) {
    std::string text = name.name;
    for (const std::string& value : name.values) text += " " + value;
    names.push_back(text);
  }
  return names;
}

// The last braces change fastest. An open range such as 3.. takes its length from the values after
// the equals sign: two fish, so 3 and 4.
TEST(NamesTest, OneLineNamesAFamily) {
  EXPECT_THAT(NamesOf("coin"), ElementsAre("coin"));
  EXPECT_THAT(NamesOf("box_{gold,silver}_lid"), ElementsAre("box_gold_lid gold", "box_silver_lid silver"));
  EXPECT_THAT(NamesOf("cup_{9..10}{a..b}"),
              ElementsAre("cup_9a 9 a", "cup_9b 9 b", "cup_10a 10 a", "cup_10b 10 b"));
  EXPECT_THAT(NamesOf("{coin=🪙, gem = 💎}"), ElementsAre("coin 🪙", "gem 💎"));
  EXPECT_THAT(NamesOf("fish_{3..=🐟 🐠}"), ElementsAre("fish_3 🐟", "fish_4 🐠"));
  EXPECT_THAT(NamesOf("egg{=1,_2=5}"), ElementsAre("egg 1", "egg_2 5")) << "a part may be empty";
}

TEST(NamesTest, SaysWhatIsWrongWithAPattern) {
  // The fifth has three numbers for two values, and the last would make 999 * 999 = 998001 names.
  for (const char* pattern : {"a{b", "a{1..}", "a{5..2}", "a{x1..4}", "a{1..3=🐟 🐠}", "{1..999}{1..999}"}) {
    EXPECT_THROW(pack::ExpandNames(pattern), std::runtime_error) << pattern;
  }
}

TEST(NamesTest, ValuesFillTheEntry) {
  engine::Json entry = engine::Json::Parse(R"({"icon": "{1}", "text": "no. {2}{3}",
    "turn": "{2}"})");
  // Places count from 1, and {3} stays as it is, since there are only two values. A text that is
  // nothing but a place becomes a number if its value is one.
  EXPECT_EQ(pack::FillIn(entry, {"🍓", "-45"}).Dump(), R"({"icon":"🍓","text":"no. -45{3}","turn":-45.0})");
  // The filled entry still knows the line where it stood in the source.
  EXPECT_EQ(pack::FillIn(entry, {"🍓", "-45"})["turn"].Line(), 2);
}

}  // namespace
