// A player who changes phones finds everything that matters to him. Each small value travels in some cloud record, or
// stands in a list of those that may stay, with why.
#include <map>
#include <set>
#include <sstream>
#include <tuple>

#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "net/cloud/CloudRecords.h"
#include "support/Pictures.h"
#include "support/Player.h"

namespace {

using db::Pref;
using db::PrefBits;
using db::PrefList;

// Gives it another value, of whichever kind it is. False: of none that is known.
template <class T, class F>
bool ChangeIf(db::PrefsDataBase& value, F&& other) {
  // The cast gives null if the value is of another kind, and the pointer then serves as the
  // answer.
  auto* typed = dynamic_cast<T*>(&value);
  if (typed) other(*typed);
  return typed;
}
// Tries one kind after the other and stops at the first that fits, so that a value is changed only
// once. Numbers go up by one, flags turn, lists grow, and of bits the first word is inverted.
bool Change(db::PrefsDataBase& value) {
  const auto oneMore = [](auto& number) { number = number.Get() + 1; };
  const auto oneLonger = [](auto& list) { list.Add(1); };
  return ChangeIf<Pref<int>>(value, oneMore) || ChangeIf<Pref<float>>(value, oneMore) ||
         ChangeIf<Pref<int64_t>>(value, oneMore) ||
         ChangeIf<Pref<bool>>(value, [](auto& flag) { flag = !flag.Get(); }) ||
         ChangeIf<Pref<std::string>>(value, [](auto& text) { text = "Ada,1;"; }) ||
         ChangeIf<PrefList<int>>(value, oneLonger) || ChangeIf<PrefList<float>>(value, oneLonger) ||
         ChangeIf<PrefBits>(value, [](auto& bits) { bits.Copy(~bits.Get().Words().front()); });
}

// One text for each record, in the order of List, so two results can be compared as they are.
std::vector<std::string> Uploads() {
  std::vector<std::string> uploads;
  for (const auto& record : net::CloudRecords::All().List()) uploads.push_back(record->GetUploadData());
  return uploads;
}

// The keys that the list has, in the group whose head begins so.
std::set<std::string> Listed(const std::string& group = "#") {
  // A list that can't be read counts as empty, and then the check at the end fails.
  std::istringstream lines(
      engine::Files::Read((tests::SourceFolder() / "tests/net/stays.txt").string()).value_or(""));
  std::set<std::string> keys;
  bool isOfGroup = false;
  for (std::string line; std::getline(lines, line);) {
    // Each line with # ends the group before it and opens its own if it begins as asked. The
    // default "#" fits them all. With "# Settings." the keys are taken up to the next line with #,
    // so a head has to fit on one line.
    if (line.starts_with('#')) {
      isOfGroup = line.starts_with(group);
    } else if (isOfGroup && !line.empty()) {
      keys.insert(line);
    }
  }
  EXPECT_FALSE(keys.empty()) << group;
  return keys;
}

std::vector<db::PrefsDataBase*> AllValues() {
  std::vector<db::PrefsDataBase*> values;
  for (const db::PrefsDB* store : db::PrefsDB::All())
    values.insert(values.end(), store->Values().begin(), store->Values().end());
  return values;
}

struct StaysOnPhoneTest : tests::Player {};

// Changes one value at a time and sees whether any record's bytes change with it. Each value has
// to do exactly one of two things: travel, or stand in the list.
TEST_F(StaysOnPhoneTest, OnlyWhatNobodyMisses) {
  const std::set<std::string> mayStay = Listed();
  for (db::PrefsDataBase* value : AllValues()) {
    // Taken anew for each value, since Reset need not bring back what stood there before the
    // change.
    const std::vector<std::string> before = Uploads();
    const bool isKnown = Change(*value);
    // A kind that Change doesn't know passes as travelling, and fails only if its key is listed.
    // The change has to come before this second call of Uploads.
    const bool travels = !isKnown || Uploads() != before;
    value->Reset();
    EXPECT_NE(travels, mayStay.contains(value->Key))
        << value->Key
        << (travels
                ? " travels: take it out of tests/net/stays.txt"
                : " stays on the phone: give it a field of a record (src/net/cloud/CloudRecords.h), or tell "
                  "in tests/net/stays.txt why nobody misses it");
  }
}

TEST_F(StaysOnPhoneTest, SettingsOutlastAChangeOfPlayer) {
  using engine::Preferences;
  // The key alone doesn't tell the type, so the entry is read as all three; only whether one of
  // them moves matters.
  const auto stored = [](const std::string& key) {
    return std::tuple(Preferences::GetInt(key), Preferences::GetFloat(key), Preferences::GetString(key));
  };
  const std::set<std::string> settings = Listed("# Settings.");
  std::map<std::string, decltype(stored(""))> before;
  for (db::PrefsDataBase* value : AllValues()) {
    if (settings.contains(value->Key) && Change(*value)) before[value->Key] = stored(value->Key);
  }
  // A listed key that no value has, or one of an unknown kind, leaves the map short.
  EXPECT_EQ(before.size(), settings.size()) << "one is no value";
  // By now the settings hold changed values, so a reset to their defaults would show.
  user().ResetLocalUserDatas();
  for (const std::string& key : settings)
    EXPECT_EQ(stored(key), before[key]) << key << ": add it to those that UserBaseDB::ResetData keeps";
}

}  // namespace
