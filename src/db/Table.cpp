/*
 * Turns the members of a row type into SQL text and brings an existing table up to its columns.
 * Add runs once per member, Finish then joins the collected columns into statements, and Create
 * needs the columns alone. The order of the placeholders has to match the order in which BindRow
 * binds the values.
 */
#include "db/Table.h"

#include <strings.h>

#include <algorithm>

#include "engine/base/Format.h"

namespace db {

using engine::Format;

void TableMapping::Add(std::string_view member, const char* type) {
  Column column{.name = std::string(member), .type = type, .isKey = member == info.key};
  for (const ColumnInfo& own : info.columns) {
    if (!own.member || member != own.member) continue;
    if (own.column) column.name = own.column;
    if (own.fallback) {
      // Text needs quotes in a default clause: the fallback empty becomes default 'empty', while
      // -1 on a number stays bare.
      const char* quote = column.type == "varchar" ? "'" : "";
      column.clauses = Format(" default {1}{0}{1}", own.fallback, quote);
    }
  }
  if (column.isKey)
    column.clauses += info.autoIncrement ? " primary key autoincrement not null" : " primary key not null";
  columns.push_back(std::move(column));
}

void TableMapping::Finish() {
  std::string all, some, places, somePlaces, assignments, changes, key;
  auto add = [](std::string& list, const std::string& item) { list += (list.empty() ? "" : ",") + item; };
  for (const Column& column : columns) {
    std::string quoted = '"' + column.name + '"';
    add(all, quoted);
    add(places, "?");
    if (column.isKey) key = quoted;
    // A key that the database chooses stays out of replace, so each run adds a row.
    if (column.isKey && info.autoIncrement) continue;
    add(some, quoted);
    add(somePlaces, "?");
    // The key is no part of the assignments; update binds it last, in its where clause.
    if (column.isKey) continue;
    add(assignments, quoted + "=?");
    add(changes, quoted + "=excluded." + quoted);
  }
  select = Format("select {} from \"{}\"", all, info.name);
  insert = Format("insert into \"{}\"({}) values ({})", info.name, all, places);
  replace = Format("insert into \"{}\"({}) values ({})", info.name, some, somePlaces);
  // The columns of a newer version keep what they hold.
  if (!info.autoIncrement) replace += Format(" on conflict({}) do update set {}", key, changes);
  count = Format("select count(*) from \"{}\"", info.name);
  deleteAll = Format("delete from \"{}\"", info.name);
  deleteOne = Format("delete from \"{}\" where {}=?", info.name, key);
  update = Format("update \"{}\" set {} where {}=?", info.name, assignments, key);
}

void TableMapping::Create(SqliteConnection& connection) const {
  std::string declarations;
  for (const Column& column : columns) {
    declarations +=
        Format("{}\"{}\" {}{}", declarations.empty() ? "" : ",", column.name, column.type, column.clauses);
  }
  connection.Execute(Format("create table if not exists \"{}\" ({})", info.name, declarations));

  // The statement above leaves an older table as it was, so its columns are read back to find what
  // is missing.
  std::vector<std::string> existing;
  {
    SqliteQuery query(connection, Format("pragma table_info(\"{}\")", info.name));
    while (query.Step()) existing.push_back(query.Text(1));
  }
  for (const Column& column : columns) {
    // SQLite ignores case in column names, so an exact comparison could try to add a column that
    // is already there.
    auto same = [&](const std::string& name) { return ::strcasecmp(name.c_str(), column.name.c_str()) == 0; };
    if (std::any_of(existing.begin(), existing.end(), same)) continue;
    connection.Execute(Format("alter table \"{}\" add column \"{}\" {}{}", info.name, column.name,
                              column.type, column.clauses));
  }
}

}  // namespace db
