#pragma once
// Earlier versions kept the counters of many ids in one preference: "7,2;8,1". At the first start of this one
// they move into rows.
#include <functional>
#include <string>
#include <string_view>

#include "db/Rows.h"

namespace db {

// Calls `take` with each pair. A text that isn't of this form is logged and left out.
void ForEachPair(const char* preference,
                 const std::function<void(const std::string& key, const std::string&)>& take);

// False, and `value` as it was, when the text is none.
bool ParseInto(std::string_view text, int& value);
bool ParseInto(std::string_view text, bool& value);     // True or False
bool ParseInto(std::string_view text, int64_t& value);  // a date, as ticks

// Moves one preference into a column. Rows that aren't there are made.
template <class Row, class T>
void MovePairs(const char* preference, Rows<Row>& rows, T Row::*column, int offset = 0) {
  ForEachPair(preference, [&](const std::string& key, const std::string& text) {
    T value{};
    if (!ParseInto(text, value)) return;
    if constexpr (std::is_same_v<typename Rows<Row>::Key, std::string>) {
      rows.Edit(key).*column = value;
    } else if (int id = 0; ParseInto(key, id)) {
      rows.Edit(id + offset).*column = value;
    }
  });
}

}  // namespace db
