#pragma once
// A configuration table: rows in the order of their file, found by key. A new table is
//
//   struct AudiosTableData {                       // its row, fields in the order of the file
//     int ID = 0;
//     std::string Name;
//     FIELDS(ID, Name)
//   };
//   using AudiosTable = Table<AudiosTableData>;    // by ID; Table<Row, &Row::Level> by another member,
//                                                  // Table<Row, nullptr> when nothing is looked up
//   namespace GameTable {
//   inline AudiosTable AudiosTableAsset;           // GameTable::AudiosTableAsset.Lookup(3)
//   }
//
// with a line in its folder's Register.cpp and its rows in content/tables/AudiosTable.json. A list in a row
// is one text, joined by ","; a row that says otherwise has one of these:
//
//   static constexpr char separator = '|';         // joined by another character
//   static constexpr bool CountedLists = true;     // a count and the elements, which may be records
#include <string>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "config/BinaryHelper.h"
#include "engine/base/Fields.h"

namespace engine {
class Json;  // the source of a table that is laid out in its own way
}

namespace config {

// Reads a new content for the table. When that fails, the table keeps what it had, or the part that was read
// if it had nothing.
template <class T, class Read>
void Replace(T& table, Read read) {
  T next;
  try {
    read(next);
  } catch (const DataError&) {
    if (table.IsEmpty()) table = std::move(next);
    throw;
  }
  table = std::move(next);
}

template <class Row, auto Key = &Row::ID>
class Table {
 public:
  using RowType = Row;
  static constexpr bool HasKey = !std::is_null_pointer_v<decltype(Key)>;

  Table() = default;
  Table(Table&&) noexcept = default;
  Table& operator=(Table&& next) noexcept {
    m_replaced = std::exchange(m_rows, std::move(next.m_rows));
    m_index = std::move(next.m_index);
    return *this;
  }

  // Null when there is none. A row stays valid until the table has been loaded twice more, so what is on the
  // screen survives a reload.
  template <class K>
  requires HasKey const Row* Lookup(const K& key) const {
    auto at = m_index.find(key);
    return at == m_index.end() ? nullptr : &m_rows[at->second];
  }
  const std::vector<Row>& Rows() const { return m_rows; }
  bool IsEmpty() const { return m_rows.empty(); }

  void Reserve(size_t count) {
    m_rows.reserve(count);
    m_index.reserve(count);
  }
  // Throws DataError when the key is there already: the earlier row stays the one that is found.
  void Add(Row row) {
    m_rows.push_back(std::move(row));
    if constexpr (HasKey) {
      if (!m_index.emplace(m_rows.back().*Key, m_rows.size() - 1).second) {
        throw DataError("two rows have the same key");
      }
    }
  }

 private:
  template <class R, class K>
  static std::remove_cvref_t<K> KeyOf(K R::*);
  static int KeyOf(std::nullptr_t);

  std::vector<Row> m_rows;
  std::vector<Row> m_replaced;  // of the load before, for who still holds one
  std::unordered_map<decltype(KeyOf(Key)), size_t> m_index;
};

// A file that is one record, without a count of rows.
template <class Row>
class SingleRowTable {
 public:
  using RowType = Row;
  const Row& Lookup() const { return m_row; }
  void Set(Row row) { m_row = std::move(row); }

 private:
  Row m_row;
};

}  // namespace config
