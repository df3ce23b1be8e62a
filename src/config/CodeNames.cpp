/*
 * Replaces enumeration names by their numbers in chosen columns of a JSON table. WithCodes copies
 * the rows and hands each text it finds there to CodeOf, or through CodesOf when the column holds
 * a list.
 */
#include "config/CodeNames.h"

#include "engine/base/JsonFields.h"

namespace config {
namespace {

int64_t CodeOf(const engine::Json& value, std::string_view name, std::string_view names) {
  // Digits alone are taken as the code itself, without a look at the names.
  if (!name.empty() && name.find_first_not_of("0123456789") == std::string_view::npos) {
    return std::stoll(std::string(name));
  }
  const auto code = core::FindEnumValue(names, name);
  if (!code) engine::FailField(value, "there is no code named \"" + std::string(name) + "\"");
  return *code;
}

std::string CodesOf(const engine::Json& value, std::string_view names) {
  std::string codes;
  std::string_view left = value.AsString();
  while (!left.empty()) {
    const size_t end = std::min(left.find('|'), left.size());
    codes += (codes.empty() ? "" : "|") + std::to_string(CodeOf(value, left.substr(0, end), names));
    // The last piece has no separator behind it, so the step is capped: "a|b" drops 2 characters,
    // then 1.
    left.remove_prefix(std::min(end + 1, left.size()));
  }
  return codes;
}

}  // namespace

engine::Json WithCodes(const engine::Json& rows, std::span<const CodeNames> columns) {
  if (!rows.IsArray()) return rows;
  engine::Json::Array coded;
  for (engine::Json row : rows.Items()) {
    for (const CodeNames& column : columns) {
      const engine::Json value = row[column.column];
      if (!value.IsString()) continue;
      engine::Json code = column.isList ? engine::Json(CodesOf(value, column.names))
                                        : engine::Json(CodeOf(value, value.AsString(), column.names));
      // Keeps the line of the source for later error messages.
      row.Set(column.column, std::move(code).AtLine(value.Line()));
    }
    coded.push_back(std::move(row));
  }
  return engine::Json(std::move(coded)).AtLine(rows.Line());
}

}  // namespace config
