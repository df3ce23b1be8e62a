#pragma once
// How a row says which table it belongs to. See Table.h.
#include <string>

#include "engine/base/Fields.h"

namespace db {

struct ColumnInfo {
  const char* member;
  const char* column = nullptr;    // when it has another name
  const char* fallback = nullptr;  // what rows get that were there before the column
};

struct TableInfo {
  const char* name;
  const char* key = "Id";
  bool autoIncrement = false;  // the database chooses the key
  ColumnInfo columns[9] = {};  // members that differ from their column in more than the type
};

struct Blob {
  std::string bytes;
  bool operator==(const Blob&) const = default;
};

}  // namespace db
