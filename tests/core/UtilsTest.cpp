/*
 * Checks the helpers for numbers, random draws, lists, curves, matrices, equations, texts, prices,
 * versions and rewards, many of them by tables of inputs and expected results. Some depend on
 * state that outlives a call, such as the random seed, the current game, the language and the
 * preferences. The tests that change the game or the language put it back at their end.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>

#include "core/GameServices.h"
#include "core/utils/Curves.h"
#include "core/utils/Equations.h"
#include "core/utils/Lists.h"
#include "core/utils/Matrices.h"
#include "core/utils/Numbers.h"
#include "core/utils/Random.h"
#include "core/utils/Rewards.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/text/Language.h"
#include "support/TemporaryFolder.h"

namespace {

using namespace core::Utils;
using testing::ElementsAre;

TEST(UtilsTest, ComparisonsTolerateWhatComputingLost) {
  // A difference within the tolerance counts as equal, so >= holds although the left side is
  // smaller, and > fails although it is larger. IsZero is far more generous.
  EXPECT_TRUE(GreaterThanOrEqual(1.0f, 1.0000005f));
  EXPECT_FALSE(GreaterThan(1.000001f, 1.0f));
  EXPECT_TRUE(LessThanOrEqual(0.1f + 0.2f, 0.3f));
  EXPECT_TRUE(IsZero(0.009f));
  // 0.29f lies a little below 0.29, so cutting the exact product would give 28.
  EXPECT_EQ(Multiply(0.29f, 100.0f), 29);
  // Halves go to the even neighbour here, 0.5 to 0 and 1.5 to 2, while Utility::Round takes them
  // upwards, -2.5 to -2 and 2.5 to 3.
  EXPECT_EQ(RoundToInt(0.5), 0);
  EXPECT_EQ(RoundToInt(1.5), 2);
  EXPECT_EQ(core::Utility::Round(-2.5f), -2);
  EXPECT_EQ(core::Utility::Round(2.5f), 3);
}

TEST(UtilsTest, DrawsStayInTheirRangeAndFollowTheSeed) {
  auto draw = [] {
    SeedRandom(7);
    std::vector<int> drawn;
    // The upper end is excluded for whole numbers, hence the largest draw of 2 below. A thousand
    // draws over six values reach both ends, and the seed makes them repeatable.
    for (int i = 0; i < 1000; ++i) drawn.push_back(RandomRange(-3, 3));
    return drawn;
  };
  std::vector<int> drawn = draw();
  EXPECT_EQ(drawn, draw());
  EXPECT_EQ(*std::min_element(drawn.begin(), drawn.end()), -3);
  EXPECT_EQ(*std::max_element(drawn.begin(), drawn.end()), 2);
  // An empty range gives its lower end instead of failing.
  EXPECT_EQ(RandomRange(5, 5), 5);
  EXPECT_EQ(RandomRange(0.5f, 0.5f), 0.5f);
  int next = 0;
  {
    // Puts the generator back when the scope ends, so the draw after it repeats the one within.
    KeepRandom keep;
    next = RandomRange(0, 1 << 30);
  }
  EXPECT_EQ(RandomRange(0, 1 << 30), next);
}

TEST(UtilsTest, DistinctDrawsTakeEachNumberOnce) {
  engine::LogCapture log;
  EXPECT_THAT(RandomRange(0, 5, 5), testing::UnorderedElementsAre(0, 1, 2, 3, 4));
  // Asking for nothing from an empty range is no error. Six different numbers out of five can't be
  // had, so that is logged and gives an empty list.
  EXPECT_THAT(RandomRange(5, 5, 0), ElementsAre());
  EXPECT_TRUE(log.Lines().empty());
  EXPECT_THAT(RandomRange(0, 5, 6), ElementsAre());
  EXPECT_TRUE(log.Has("needCount is larger"));
}

TEST(UtilsTest, ASwapOutsideOfTheListIsReported) {
  engine::LogCapture log;
  std::vector<int> list{1, 2, 3};
  ListSwitch(list, 0, 2);
  EXPECT_THAT(list, ElementsAre(3, 2, 1));
  // 3 is the first index past the end. Both faulty calls leave the list as it is and log a line
  // each.
  ListSwitch(list, 0, 3);
  ListSwitch(list, -1, 0);
  EXPECT_THAT(list, ElementsAre(3, 2, 1));
  EXPECT_EQ(log.Lines().size(), 2u);
}

TEST(UtilsTest, FarThingsFlyLongerWithinLimits) {
  EXPECT_FLOAT_EQ(CalculateFlyTime({}, {8.644312f, 0}), 0.845f);
  // Distance along z is ignored: 50 of it gives the shortest time, less than 8.6 along x. The last
  // case meets the upper limit.
  EXPECT_FLOAT_EQ(CalculateFlyTime({}, {0, 0, 50}), 0.6f);
  EXPECT_FLOAT_EQ(CalculateFlyTime({}, {100, 0}), 1.0f);
}

TEST(UtilsTest, CurvesMeetTheirEnds) {
  engine::Vec3 a{0, 0}, b{1, 4}, c{3, 4}, d{4, 0};
  EXPECT_EQ(CalculateBezierPoint(a, b, c, d, 0), a);
  EXPECT_EQ(CalculateBezierPoint(a, b, c, d, 1), d);
  EXPECT_EQ(CalculateBezierPoint(a, b, c, d, 0.5f), Bezier(0.5f, {a, b, c, d}));
  // The points mirror each other about x = 2, so the curve is level at its middle. The result has
  // length 1, though the derivative there is (4.5, 0).
  EXPECT_EQ(CalculateTangent(a, b, c, d, 0.5f), engine::Vec3(1, 0));
  // With all points in one place there is no direction. Dividing by the length would give NaN, so
  // the zero vector is expected.
  EXPECT_EQ(CalculateTangent(a, a, a, a, 0.5f), engine::Vec3());
  // The count includes both ends, which leaves one point halfway.
  EXPECT_THAT(GenerateCurve(a, d, 3), ElementsAre(a, engine::Vec3(2, 0), d));
}

TEST(UtilsTest, ShapesTurn) {
  Matrix shape{{1, 2, 3}, {4, 5, 6}};
  // Counterclockwise: the last column, 3 and 6, becomes the first row, and two rows of three
  // become three of two.
  EXPECT_EQ(RotateZ(shape, 90), (Matrix{{3, 6}, {2, 5}, {1, 4}}));
  EXPECT_EQ(RotateZ(shape, 270), (Matrix{{4, 1}, {5, 2}, {6, 3}}));
  EXPECT_EQ(RotateZ(RotateZ(shape, 90), 90), RotateZ(shape, 180));
  EXPECT_EQ(TransformMatrix(shape, {0, 0, -90}), RotateZ(shape, 270));
  // Half a turn about x acts as a mirror and comes before the turn about z. The other order would
  // give a different shape.
  EXPECT_EQ(TransformMatrix(shape, {180, 0, 90}), RotateZ(MirrorX(shape), 90));
  EXPECT_THROW(RotateZ(shape, 45), std::invalid_argument);
}

TEST(UtilsTest, CubicEquations) {
  // Roots are compared by position, so the solver's order matters, and it isn't sorted: the first
  // row gives 1, 3, 2. With a single real root the other two are filled with 0, which are no roots
  // then.
  struct {
    float a, b, c, d, r1, r2, r3;
  } cases[] = {
      {1, -6, 11, -6, 1, 3, 2},  // three roots
      {1, -3, 3, -1, 1, 1, 1},   // one, three times
      {1, -4, 5, -2, 2, 1, 1},   // one of them twice
      {1, -1, 1, -1, 1, 0, 0},   // one real: 1, and ±i
      {1, -3, 2, 0, 2, 1, 0},    // one is 0
  };
  for (const auto& t : cases) {
    float r1, r2, r3;
    SolveEquations(t.a, t.b, t.c, t.d, r1, r2, r3);
    EXPECT_NEAR(r1, t.r1, 1e-5);
    EXPECT_NEAR(r2, t.r2, 1e-5);
    EXPECT_NEAR(r3, t.r3, 1e-5);
  }
  // Angles are in degrees, both as input and as the result of the inverse functions.
  EXPECT_NEAR(Tricorn(30, enTriCorn::sin), 0.5, 1e-12);
  EXPECT_NEAR(Tricorn(1, enTriCorn::acot), 45, 1e-12);
}

TEST(UtilsTest, NumbersAreGrouped) {
  struct Game : core::WithoutGame {
    // The separator between groups is a text of the game, so it may be longer than one byte, as
    // this one is in UTF-8.
    std::string Text(int) override { return "\u00A0"; }  // as in France
  } game;
  core::GameServices::SetCurrent(&game);
  EXPECT_EQ(GetNumberString(0), "0");
  EXPECT_EQ(GetNumberString(1234567), "1\u00A0234\u00A0567");
  EXPECT_EQ(GetNumberString(-1234), "-1\u00A0234");
  EXPECT_EQ(core::Utility::Number2Thousand(-123456), "-123\u00A0456");
  // The sign is no digit: grouping by the length of the text would put a separator right behind
  // it.
  EXPECT_EQ(core::Utility::Number2Thousand(-100), "-100");
  // `game` is about to go out of scope, so the pointer to it must not stay behind.
  core::GameServices::SetCurrent(nullptr);
  // 12 ends in 2 but takes "th".
  EXPECT_EQ(GetCalenderStr(2) + GetCalenderStr(12), "2nd12th");
}

TEST(UtilsTest, WordsGoWithTheirNumbers) {
  // The numbers at one position belong to the form at the same position. They are passed as text,
  // and separators don't disturb the choice: 1,001 takes the Russian form for one, just as 21
  // does, while 11 doesn't.
  struct {
    const char *language, *text;
    std::vector<std::string> numbers;  // each form's, in the order of the text
  } cases[] = {
      {"en", "{0|one|other}", {"1", "0 2 11 21 1,001"}},
      {"fr", "{0|one|other}", {"0 1", "2 11 21"}},
      {"ru", "{0|one|few|many}", {"1 21 101 1,001", "2 3 4 22 104", "0 5 11 12 14 20 25 111 1,000"}},
      {"ar",
       "{0|zero|one|two|few|many|other}",
       {"0", "1", "2", "3 10 103", "11 26 99 111", "100 101 102 200 1,000"}},
      {"ja", "{0|all}", {"0 1 2 5 1,000"}},
      {"ja", "{0|one|other}", {"1", "0 2 5"}},  // not translated yet
  };
  for (const auto& c : cases) {
    engine::CurrentLanguage.name = c.language;
    // Takes off the three characters "{0|" in front and the brace at the end, four in all, which
    // leaves the forms.
    const auto forms = Split(std::string_view(c.text).substr(3, std::string_view(c.text).size() - 4), "|");
    for (size_t i = 0; i < forms.size(); ++i) {
      for (const std::string_view number : Split(c.numbers[i], " "))
        EXPECT_EQ(engine::FormatText(c.text, number), forms[i]) << c.language << " " << number;
    }
  }
  engine::CurrentLanguage = {};
  // Values may come in any order, and one can choose a word without being printed itself. 2.0 is
  // written as 2.
  EXPECT_EQ(engine::FormatText("{1}: {0} {0|win|wins}, {1|day|days}", 1, 2.0), "2: 1 win, days");
  engine::LogCapture log;
  // There is no second value, so the text stays whole; even the {0} that could be filled is left.
  EXPECT_EQ(engine::FormatText("{0} {1|win|wins}", 1), "{0} {1|win|wins}") << "which value?";
  EXPECT_TRUE(log.Has("can't be filled"));
}

TEST(UtilsTest, LongTextsAreCutBetweenLetters) {
  EXPECT_EQ(EnglishStringOmit("Butterscotch"), "Butte.");
  EXPECT_EQ(EnglishStringOmit("Candy"), "Candy");
  // The limit counts letters, not bytes: "è" takes two bytes in UTF-8, and eight letters still
  // remain before the dot.
  EXPECT_EQ(EnglishStringOmit("Crème brûlée", 8), "Crème br.");
}

TEST(UtilsTest, PricesAreTakenApart) {
  // The currency has to stand before the number, and the first such pair wins, as in "about 3 €
  // 7". Of "R$" the sign alone is kept. If nothing fits, the result is "$" with the default passed
  // in, 1.5 here.
  struct {
    const char *text, *currency;
    float value;
    bool found;
  } cases[] = {
      {"US 4.99", "US", 4.99f, true},
      {"$0.99", "$", 0.99f, true},
      {"R$ 12.5", "$", 12.5f, true},
      {"₹\u00A0"
       "450",
       "₹", 450, true},
      {"￥120", "￥", 120, true},
      {"about 3 € 7", "about", 3, true},
      {"499", "$", 1.5f, false},
      {"4,99 €", "$", 1.5f, false},
      {"", "$", 1.5f, false},
  };
  for (const auto& c : cases) {
    std::string currency;
    float value = 0;
    EXPECT_EQ(TryGetCurrency(c.text, 1.5f, currency, value), c.found) << c.text;
    EXPECT_EQ(currency, c.currency) << c.text;
    EXPECT_FLOAT_EQ(value, c.value) << c.text;
  }
}

TEST(UtilsTest, VersionsAreCompared) {
  // Parts are compared as numbers, so 10 beats 9, and a lacking or unreadable part counts as 0. A
  // beta comes before its release, but that matters after the numbers have tied: 1.3.1-beta2 is
  // above 1.3.0.
  struct {
    const char *a, *b;
    VersionComparisonResult result;
  } cases[] = {
      {"1.2.10", "1.2.9", VersionComparisonResult::Greater},
      {"1.2", "1.2.0", VersionComparisonResult::Equal},
      {"1.3.0-beta2", "1.3.0", VersionComparisonResult::Lesser},
      {"1.3.0-beta2", "1.3.0-beta10", VersionComparisonResult::Lesser},
      {"1.3.1-beta2", "1.3.0", VersionComparisonResult::Greater},
      {"1.x", "1.0", VersionComparisonResult::Equal},
  };
  for (const auto& c : cases) EXPECT_EQ(CompareVersions(c.a, c.b), c.result) << c.a << " " << c.b;
}

TEST(UtilsTest, PairsAreReadFromAPreference) {
  tests::TemporaryFolder folder;
  // A key that was never set gives an empty map, whereas a repeated name or a name without a value
  // throws below.
  EXPECT_TRUE(SplitPrefsDataDic("pairs").empty());
  engine::Preferences::SetString("pairs", "a,1;b,2");
  EXPECT_EQ(SplitPrefsDataDic("pairs"), (std::map<std::string, std::string>{{"a", "1"}, {"b", "2"}}));
  for (const char* faulty : {"a,1;a,2", "a"}) {
    engine::Preferences::SetString("pairs", faulty);
    EXPECT_THROW(SplitPrefsDataDic("pairs"), std::invalid_argument) << faulty;
  }
}

struct Reward {
  int rewardId, rewardNum;
  Reward(int id, int num) : rewardId(id), rewardNum(num) {}
  bool operator==(const Reward&) const = default;
};

TEST(UtilsTest, RewardsOfOneItemAreAddedUp) {
  // Entries with the same id become one: 10 + 5 for item 1, and 1 + 1 for 501.
  EXPECT_THAT(MergeRewardData<Reward>({{1, 10}, {501, 1}, {502, 1}, {1, 5}, {501, 1}}),
              ElementsAre(Reward(1, 15), Reward(501, 2), Reward(502, 1)));
}

}  // namespace
