#pragma once
// How rows lie in a table file, and the list of all tables. Only the Register.cpp of a folder needs it, and
// whoever reads a table of his own.
#include <string_view>

#include "config/CodeNames.h"
#include "config/ConvertorTool.h"
#include "config/Table.h"
#include "engine/base/JsonFields.h"

namespace config {

// One value of a row. Joined: a list is one text, and an empty text leaves the row's own value.
template <char Separator, class T>
void ReadJoined(BinaryHelper& in, T& out) {
  if constexpr (std::is_same_v<T, std::string>) {
    if (std::string text = in.ReadString(); !text.empty()) out = std::move(text);
  } else if constexpr (std::is_same_v<T, float>) {
    out = in.ReadFloat();
  } else if constexpr (std::is_same_v<T, bool>) {
    out = in.ReadBool();
  } else if constexpr (std::is_integral_v<T> && sizeof(T) <= 4) {
    out = T(in.ReadInt());  // a narrow one takes four bytes too
  } else if constexpr (std::is_same_v<T, std::vector<int>>) {
    out = ConvertorTool::StringToList_Int(in.ReadString(), Separator);
  } else if constexpr (std::is_same_v<T, std::vector<float>>) {
    out = ConvertorTool::StringToList_Float(in.ReadString(), Separator);
  } else {
    static_assert(std::is_same_v<T, std::vector<std::string>>, "such a member needs CountedLists");
    out = ConvertorTool::StringToList_String(in.ReadString(), Separator);
  }
}
template <char Separator, class T>
void WriteJoined(BinaryHelper& out, const T& value) {
  if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, float> || std::is_same_v<T, bool>) {
    out.Write(value);
  } else if constexpr (std::is_integral_v<T>) {
    out.Write(int32_t(value));
  } else {
    out.Write(ConvertorTool::ListToString(value, Separator));
  }
}

template <class T>
void ReadCounted(BinaryHelper& in, T& out) {
  if constexpr (engine::HasFields<T>) {
    T::Fields(out, [&](std::string_view, auto& member) { ReadCounted(in, member); });
  } else if constexpr (std::is_same_v<T, std::string>) {
    out = in.ReadString();
  } else if constexpr (std::is_same_v<T, float>) {
    out = in.ReadFloat();
  } else if constexpr (std::is_same_v<T, bool>) {
    out = in.ReadBool();
  } else if constexpr (std::is_same_v<T, engine::Vec3>) {
    out.x = in.ReadFloat(), out.y = in.ReadFloat(), out.z = in.ReadFloat();
  } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    static_assert(!std::is_floating_point_v<T> && sizeof(T) <= 4);
    out = T(in.ReadInt());
  } else {
    size_t count = in.ReadCount();
    out.clear();
    for (size_t i = 0; i < count; ++i) ReadCounted(in, out.emplace_back());
  }
}
template <class T>
void WriteCounted(BinaryHelper& out, const T& value) {
  if constexpr (engine::HasFields<T>) {
    T::Fields(value, [&](std::string_view, const auto& member) { WriteCounted(out, member); });
  } else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, float> ||
                       std::is_same_v<T, bool>) {
    out.Write(value);
  } else if constexpr (std::is_same_v<T, engine::Vec3>) {
    for (float part : {value.x, value.y, value.z}) out.Write(part);
  } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    out.Write(int32_t(value));
  } else {
    out.WriteCount(value.size());
    for (const auto& item : value) WriteCounted(out, item);
  }
}

template <class Row>
constexpr char SeparatorOf() {
  if constexpr (requires { Row::separator; }) {
    return Row::separator;
  } else {
    return ',';
  }
}
template <class Row>
constexpr bool HasCountedLists = requires {
  requires Row::CountedLists;
};

// A row with rules of its own has Load(BinaryHelper&) and Save(BinaryHelper&).
template <class Row>
void ReadRow(BinaryHelper& in, Row& row) {
  if constexpr (requires { row.Load(in); }) {
    row.Load(in);
  } else if constexpr (HasCountedLists<Row>) {
    ReadCounted(in, row);
  } else {
    Row::Fields(row, [&](std::string_view, auto& member) { ReadJoined<SeparatorOf<Row>()>(in, member); });
  }
}
template <class Row>
void WriteRow(BinaryHelper& out, const Row& row) {
  if constexpr (requires { row.Save(out); }) {
    row.Save(out);
  } else if constexpr (HasCountedLists<Row>) {
    WriteCounted(out, row);
  } else {
    Row::Fields(row,
                [&](std::string_view, const auto& member) { WriteJoined<SeparatorOf<Row>()>(out, member); });
  }
}

template <class T>
concept IsSingleRow = requires(T& table, typename T::RowType row) {
  table.Set(row);
};

// Replaces what the table holds; throws DataError on a faulty file. A table laid out in its own way has
// Load(std::string_view) and a static Encode(const engine::Json&).
template <class T>
void LoadTable(T& table, std::string_view bytes) {
  if constexpr (requires { table.Load(bytes); }) {
    table.Load(bytes);
  } else if constexpr (IsSingleRow<T>) {
    BinaryHelper in(bytes);
    typename T::RowType row;
    ReadRow(in, row);
    table.Set(std::move(row));
  } else {
    Replace(table, [bytes](T& next) {
      BinaryHelper in(bytes);
      int32_t count = in.ReadInt();
      constexpr size_t kGrowth = 8;  // a row is at most so much larger in memory: no count can ask for more
      next.Reserve(std::min(size_t(std::max(count, 0)), in.Left() * kGrowth / sizeof(typename T::RowType)));
      for (int32_t i = 0; i < count; ++i) {
        typename T::RowType row;
        ReadRow(in, row);
        next.Add(std::move(row));
      }
    });
  }
}

// The file of these rows: a list of them in JSON, each naming what differs from a new row, or the one record
// of a table that has only one. Throws engine::JsonError.
template <class T>
std::string EncodeTable(const engine::Json& source) {
  if constexpr (requires { T::Encode(source); }) {
    return T::Encode(source);
  } else {
    BinaryHelper out;
    if constexpr (IsSingleRow<T>) {
      typename T::RowType row;
      FromJson(source, row);
      WriteRow(out, row);
    } else {
      std::vector<typename T::RowType> rows;
      if constexpr (requires { T::RowType::Codes; }) {
        FromJson(WithCodes(source, T::RowType::Codes), rows);
      } else {
        FromJson(source, rows);
      }
      T keys;  // finds what loading would refuse
      out.WriteCount(rows.size());
      for (size_t i = 0; i < rows.size(); ++i) {
        WriteRow(out, rows[i]);
        try {
          keys.Add(rows[i]);
        } catch (const DataError& e) {
          engine::FailField(source.Items()[i], e.what());
        }
      }
    }
    return out.GetBytes();
  }
}

// "{ID i Name s Prices [f]}": what a file of it must have been made for.
template <class T>
void DescribeColumns(std::string& text) {
  if constexpr (engine::HasFields<T>) {
    text += '{';
    T row;
    T::Fields(row, [&text]<class Member>(std::string_view name, Member&) {
      text.append(name) += ' ';
      DescribeColumns<Member>(text);
      text += ' ';
    });
    text += '}';
  } else if constexpr (std::is_same_v<T, std::string>) {
    text += 's';
  } else if constexpr (std::is_same_v<T, engine::Vec3>) {
    text += 'v';
  } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    text += std::is_same_v<T, float> ? 'f' : std::is_same_v<T, bool> ? 'b' : 'i';
  } else {
    text += '[';
    DescribeColumns<typename T::value_type>(text);
    text += ']';
  }
}
template <class T>
std::string ColumnsOf() {
  std::string text;
  if constexpr (requires { typename T::RowType; }) {
    DescribeColumns<typename T::RowType>(text);
    text += HasCountedLists<typename T::RowType> ? '#' : SeparatorOf<typename T::RowType>();
  }
  return text;
}

// A table and the file that fills it.
struct TableConfig {
  std::string_view AssetName;
  void* table;
  void (*load)(void* table, std::string_view bytes);
  std::string (*encode)(const engine::Json& source);
  std::string (*columns)();
};
template <class T>
TableConfig ConfigOf(std::string_view assetName, T& table) {
  return {assetName, &table, [](void* t, std::string_view bytes) { LoadTable(*static_cast<T*>(t), bytes); },
          EncodeTable<T>, ColumnsOf<T>};
}

// What a folder's Register.cpp fills:
//   const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
//     tables.Add("BlockTable", config::GameTable::BlockTableAsset);
//   });
class TableList {
 public:
  // Read by the pass at start-up, from the main package.
  template <class T>
  void Add(std::string_view assetName, T& table) {
    m_main.push_back(ConfigOf(assetName, table));
  }
  // Travels with the levels and is read when a level or a screen asks for it.
  template <class T>
  void AddOnDemand(std::string_view assetName, T& table) {
    m_onDemand.push_back(ConfigOf(assetName, table));
  }

  std::vector<TableConfig>& Main() { return m_main; }
  std::vector<TableConfig>& OnDemand() { return m_onDemand; }

 private:
  std::vector<TableConfig> m_main, m_onDemand;
};

}  // namespace config
