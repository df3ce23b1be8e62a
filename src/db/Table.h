#pragma once
// Rows of a SQLite table as plain structs. A row lists its members once; its table, the columns, and every
// statement follow from that.
//
//   struct SqlBuffTableData {
//     static constexpr TableInfo Table{.name = "t_buffs"};
//     int Id = 0;
//     double EndTime = 0;
//     FIELDS(Id, EndTime)
//   };
//   std::vector<SqlBuffTableData> buffs = SelectAll<SqlBuffTableData>(connection);
//
// Whoever calls holds the connection's lock. Everything throws SqliteException.
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "db/Sqlite.h"
#include "db/TableInfo.h"

namespace db {

// What the statements need to know of a row's class. One is made for each.
class TableMapping {
 public:
  explicit TableMapping(const TableInfo& info) : info(info) {}
  void Add(std::string_view member, const char* type);
  void Finish();

  void Create(SqliteConnection& connection) const;  // or add the columns that an older table lacks

  const TableInfo& info;
  struct Column {
    std::string name, type, clauses;
    bool isKey;
  };
  std::vector<Column> columns;
  std::string select, count, insert, replace, update, deleteOne, deleteAll;  // the statements
};

template <class T>
constexpr const char* SqlType() {
  if constexpr (std::is_same_v<T, std::string>) return "varchar";
  if constexpr (std::is_same_v<T, Blob>) return "blob";
  if constexpr (std::is_floating_point_v<T>) return "float";
  return sizeof(T) == 8 ? "bigint" : "integer";
}

template <class Row>
const TableMapping& MappingOf() {
  static const TableMapping mapping = [] {
    TableMapping made(Row::Table);
    Row row;
    Row::Fields(row, [&]<class T>(std::string_view name, T&) { made.Add(name, SqlType<T>()); });
    made.Finish();
    return made;
  }();
  return mapping;
}

template <class T>
void BindValue(SqliteQuery& query, int parameter, const T& value) {
  if constexpr (std::is_same_v<T, Blob>) {
    query.BindBlob(parameter, value.bytes);
  } else if constexpr (std::is_same_v<T, std::string>) {
    query.Bind(parameter, std::string_view(value));
  } else if constexpr (std::is_floating_point_v<T>) {
    query.Bind(parameter, double(value));
  } else {
    query.Bind(parameter, int64_t(value));
  }
}

template <class T>
void ReadValue(const SqliteQuery& query, int column, T& value) {
  if constexpr (std::is_same_v<T, Blob>) {
    value.bytes = query.Blob(column);
  } else if constexpr (std::is_same_v<T, std::string>) {
    value = query.Text(column);
  } else if constexpr (std::is_floating_point_v<T>) {
    value = T(query.Real(column));
  } else {
    value = T(query.Int(column));
  }
}

// Binds the members in order, with the key last or not at all.
enum class KeyPlace { InOrder, Left, Last };
template <class Row>
void BindRow(SqliteQuery& query, const Row& row, KeyPlace place) {
  int parameter = 0;
  Row::Fields(row, [&](std::string_view name, const auto& value) {
    if (place == KeyPlace::InOrder || name != Row::Table.key) BindValue(query, ++parameter, value);
  });
  if (place != KeyPlace::Last) return;
  Row::Fields(row, [&](std::string_view name, const auto& value) {
    if (name == Row::Table.key) BindValue(query, ++parameter, value);
  });
}

template <class Row>
void CreateTable(SqliteConnection& connection) {
  MappingOf<Row>().Create(connection);
}

// Adds the row, or puts it in place of the one with its key. With a key that the database chooses it is
// always another row.
template <class Row>
int Replace(SqliteConnection& connection, const Row& row) {
  SqliteQuery query(connection, MappingOf<Row>().replace);
  BindRow(query, row, Row::Table.autoIncrement ? KeyPlace::Left : KeyPlace::InOrder);
  return query.Run();
}

template <class Row>
void ReplaceAll(SqliteConnection& connection, const std::vector<Row>& rows) {  // all of them or none
  SqliteTransaction transaction(connection);
  for (const Row& row : rows) Replace(connection, row);
  transaction.Commit();
}

template <class Row>
int Insert(SqliteConnection& connection, const Row& row) {  // throws when the key is there
  SqliteQuery query(connection, MappingOf<Row>().insert);
  BindRow(query, row, KeyPlace::InOrder);
  return query.Run();
}

template <class Row>
void InsertAll(SqliteConnection& connection, const std::vector<Row>& rows) {
  SqliteTransaction transaction(connection);
  for (const Row& row : rows) Insert(connection, row);
  transaction.Commit();
}

template <class Row>
int Update(SqliteConnection& connection, const Row& row) {  // 0 when no row has its key
  SqliteQuery query(connection, MappingOf<Row>().update);
  BindRow(query, row, KeyPlace::Last);
  return query.Run();
}

template <class Row, class Key>
int Delete(SqliteConnection& connection, const Key& key) {
  SqliteQuery query(connection, MappingOf<Row>().deleteOne);
  BindValue(query, 1, key);
  return query.Run();
}

template <class Row>
int DeleteAll(SqliteConnection& connection) {
  return SqliteQuery(connection, MappingOf<Row>().deleteAll).Run();
}

template <class Row>
int GetCount(SqliteConnection& connection) {
  SqliteQuery query(connection, MappingOf<Row>().count);
  return query.Step() ? int(query.Int(0)) : 0;
}

template <class Row>
std::vector<Row> ReadRows(SqliteQuery& query) {
  std::vector<Row> rows;
  while (query.Step()) {
    int column = 0;
    Row::Fields(rows.emplace_back(),
                [&](std::string_view, auto& value) { ReadValue(query, column++, value); });
  }
  return rows;
}

template <class Row>
std::vector<Row> SelectAll(SqliteConnection& connection) {
  SqliteQuery query(connection, MappingOf<Row>().select);
  return ReadRows<Row>(query);
}

// The rows at these positions, both included, counted from 0.
template <class Row>
std::vector<Row> SelectRange(SqliteConnection& connection, int minIndex, int maxIndex) {
  SqliteQuery query(connection, MappingOf<Row>().select + " LIMIT ? OFFSET ?");
  query.Bind(1, maxIndex - minIndex + 1);
  query.Bind(2, minIndex);
  return ReadRows<Row>(query);
}

}  // namespace db
