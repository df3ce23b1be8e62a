/*
 * Decides on the phone which case of a test a player gets. Choose goes through the sets of a topic
 * in order and asks IsMatch whether the player's facts fit each audience; IsTrue checks a single
 * condition, with CompareVersion for versions. Nothing is stored here, so whoever calls Choose has
 * to keep the result if it is to last.
 */
#include "experiments/LocalTests.h"

#include <algorithm>
#include <charconv>

#include "core/utils/Random.h"
#include "core/utils/Texts.h"
#include "experiments/Words.h"

namespace experiments {

using core::Utils::Lower;
using Op = LocalTestSets::Op;

namespace {

bool Holds(Op op, int difference) {
  switch (op) {
    case Op::NE:
      return difference != 0;
    case Op::GT:
      return difference > 0;
    case Op::GE:
      return difference >= 0;
    case Op::LT:
      return difference < 0;
    case Op::LE:
      return difference <= 0;
    // Only EQ gets here, as IsTrue deals with lists before it calls this.
    default:
      return difference == 0;
  }
}

bool IsTrue(std::string_view name, const Json& fact, const LocalTestSets::Value& condition) {
  const auto& [op, value] = condition;
  const bool isList = op == Op::IN || op == Op::NI;
  if (name == keys::TimeZone) {
    const int64_t zone = fact.AsInt(), wanted = IntOf(value).value_or(0);
    // Only the sign of the difference counts: zone 8 against 5 gives 1, so GT holds. Lists never
    // hold for the time zone.
    return !isList && Holds(op, int(zone > wanted) - int(zone < wanted));
  }
  const bool isVersion = name == keys::AppVersion || name == keys::OsVersion;
  const auto compare = [&](const Json& with) {
    if (isVersion) return LocalTests::CompareVersion(fact.AsString(), with.AsString());
    // Other texts are compared without regard to upper and lower case.
    return Lower(fact.AsString()).compare(Lower(with.AsString()));
  };
  if (isList) {
    const bool isAmong =
        std::ranges::any_of(value.Items(), [&](const Json& each) { return compare(each) == 0; });
    // With an empty list nothing is among it, so IN fails and NI holds.
    return isAmong == (op == Op::IN);
  }
  // Over and under make sense for versions only; for other texts such a condition is false.
  return (isVersion || op == Op::EQ || op == Op::NE) && Holds(op, compare(value));
}

}  // namespace

// A part that is no number counts as 0.
int LocalTests::CompareVersion(std::string_view a, std::string_view b) {
  const auto next = [](std::string_view& version) {
    const size_t dot = std::min(version.find('.'), version.size());
    int number = 0;
    std::from_chars(version.data(), version.data() + dot, number);
    // Takes the part and its dot away; after the last part the text is empty, and further calls
    // give 0.
    version.remove_prefix(std::min(dot + 1, version.size()));
    return number;
  };
  // Goes on until both are used up: 2.10 is above 2.9 because 10 is more than 9, and 1.2 equals
  // 1.2.0.
  while (!a.empty() || !b.empty()) {
    if (const int ofA = next(a), ofB = next(b); ofA != ofB) return ofA < ofB ? -1 : 1;
  }
  return 0;
}

bool LocalTests::IsMatch(std::string_view name, const Facts& facts, const LocalTestSets::Audience& audience) {
  const auto at = facts.find(name);
  const Json fact = at == facts.end() ? Json() : at->second;
  const auto isTrue = [&](const LocalTestSets::Value& value) { return IsTrue(name, fact, value); };
  return audience.isOr ? std::ranges::any_of(audience.Values, isTrue)
                       : std::ranges::all_of(audience.Values, isTrue);
}

const TopicCase* LocalTests::Choose(const std::vector<LocalTestSets::TestSet>& sets, const Facts& facts,
                                    int segment) {
  static constexpr std::string_view kLooksAt[] = {keys::TimeZone,    "region",          keys::Platform,
                                                  keys::DeviceBrand, keys::DeviceModel, keys::BundleId,
                                                  keys::AppVersion,  keys::OsVersion};
  for (const LocalTestSets::TestSet& set : sets) {
    const bool isMatch = std::ranges::all_of(kLooksAt, [&](std::string_view name) {
      const auto audience = set.Audiences.find(std::string(name));
      // A set that says nothing about a fact accepts any value of it.
      return audience == set.Audiences.end() || IsMatch(name, facts, audience->second);
    });
    // A ratio of 30 lets in the segments 0 to 29; segment 30 goes on to the next set.
    if (segment >= set.MaxTestUserRatio || !isMatch) continue;
    // The first set that fits decides, even if it has no cases; later ones aren't tried. The
    // pointer leads into `sets` and is good only as long as they are.
    return set.Cases.empty() ? nullptr
                             : &set.Cases[size_t(core::Utils::RandomRange(0, int(set.Cases.size())))];
  }
  return nullptr;
}

}  // namespace experiments
