/*
 * Takes apart the preference texts of earlier versions. ForEachPair hands on the pairs, and the
 * ParseInto that fits the column's type turns each text into a value.
 */
#include "db/OldTexts.h"

#include <charconv>

#include "core/time/DateTime.h"
#include "core/utils/Texts.h"
#include "engine/base/Guard.h"

namespace db {

void ForEachPair(const char* preference,
                 const std::function<void(const std::string& key, const std::string&)>& take) {
  engine::Guarded(preference, [&] {
    for (const auto& [key, value] : core::Utils::SplitPrefsDataDic(preference)) take(key, value);
  });
}

// The whole text has to be a number: "12" and "-3" pass; "12a", "+5", an empty text and one too
// large for an int don't.
bool ParseInto(std::string_view text, int& value) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  value = number;
  return true;
}

bool ParseInto(std::string_view text, bool& value) {
  if (text != "True" && text != "False") return false;
  value = text == "True";
  return true;
}

bool ParseInto(std::string_view text, int64_t& value) {
  core::DateTime date;
  if (!core::DateTime::TryParse(text, date)) return false;
  value = date.Ticks();
  return true;
}

}  // namespace db
