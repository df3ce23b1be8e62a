/*
 * Checks that numbers in the tables which stand for rows of other tables, and names of windows,
 * lead to something. CheckRowLinks first lets Links read the tables and the English texts, which
 * gathers the IDs by table and keeps the parsed rows. Then Check walks the rows of the tables: the
 * name of a column gives the table to look in, and a number that is missing there becomes a
 * mistake. Reading has to be complete before, since a table may point to one that is read later.
 */
#include "pack/RowLinks.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>

namespace pack {
namespace {

constexpr std::string_view kTexts = "texts/en", kProducts = "tables/BoostProductTable";

struct Column {
  std::string_view ending, table;  // the first that fits counts
};
// The order decides, as endings overlap: bingorewardid also ends with rewardid and has to come
// first. Its empty table name matches no key in m_keys, so such columns go unchecked.
constexpr Column kColumns[] = {
    {"bingorewardid", ""},  // levels of the BingoActivityRewardTable
    {"rewardid", "tables/RewardTable"},
    {"reward", "tables/RewardTable"},
    {"shopid", "tables/ShopTable"},
    {"skuindex", "tables/SalesSKUTable"},
    {"nameid", kTexts},
    {"titleid", kTexts},
    {"descid", kTexts},
    {"descriptionid", kTexts},
    {"tipsid", kTexts},
    {"stringid", kTexts},
    {"txtid", kTexts},
};

// "RewardIDList" and "reward_id2" are "rewardid".
std::string Plain(std::string_view column) {
  std::string plain;
  for (const char letter : column)
    if (std::isalpha(static_cast<unsigned char>(letter))) plain += char(std::tolower(letter));
  // The order of the endings matters: "RewardIdsList" loses both, while "RewardLists" keeps its
  // list.
  for (const std::string_view end : {"list", "s"})
    if (plain.ends_with(end)) plain.resize(plain.size() - end.size());
  return plain;
}

// A reward of the reward table itself, or in place of one, is a product and its number.
std::string_view TableOf(const engine::Json& row, const std::string& column) {
  // Beside a rewardNum, columns other than rewardId name no table and go unchecked.
  if (row.Find("rewardNum")) return column == "rewardId" ? kProducts : "";
  const std::string plain = Plain(column);
  const auto* found =
      std::ranges::find_if(kColumns, [&](const Column& each) { return plain.ends_with(each.ending); });
  return found == std::end(kColumns) ? "" : found->table;
}

class Links {
 public:
  explicit Links(Packing& packing) : m_packing(packing) {}

  // False: it can't be read, which is said elsewhere.
  bool Read(const std::string& file) {
    const size_t folder = file.find('/');
    // Cuts at the first slash or dot behind the folder, so that texts/en.json and
    // texts/en/shop.json both fill the keys of texts/en.
    const std::string table = file.substr(0, file.find_first_of("/.", folder + 1));
    try {
      engine::Json rows = engine::Json::Parse(m_packing.Read(file));
      std::set<int64_t>& keys = m_keys[table];
      for (const engine::Json& row : rows.Items()) keys.insert(row["ID"].AsInt());
      if (table == kTexts)
        for (const auto& [id, text] : rows.Members()) keys.insert(std::atoll(id.c_str()));
      m_files.emplace_back(file, std::move(rows));
      return true;
    } catch (const std::exception&) {
      return false;
    }
  }
  void Check() const {
    for (const auto& [file, rows] : m_files)
      if (!file.starts_with(kTexts)) Check(file, rows);
  }

 private:
  void Check(const std::string& file, const engine::Json& json) const {
    for (const engine::Json& item : json.Items()) Check(file, item);
    for (const auto& [column, value] : json.Members()) {
      // A table without a file has no keys here and is passed over; one that was read but is empty
      // makes its links mistakes.
      const auto keys = m_keys.find(TableOf(json, column));
      if (keys != m_keys.end()) Check(file, column, value, *keys);
      CheckWindow(file, value);
      Check(file, value);
    }
  }
  void Check(const std::string& file, const std::string& column, const engine::Json& value,
             const std::pair<const std::string, std::set<int64_t>>& table) const {
    for (const engine::Json& item : value.Items()) Check(file, column, item, table);
    // Numbers below 1 count as no link. A list ends here too, after its items have been looked at
    // one by one.
    if (!value.IsInt() || value.AsInt() < 1 || table.second.contains(value.AsInt())) return;
    m_packing.mistakes.Add(
        m_packing.Shown(file), value.Line(),
        "\"" + column + "\": there is no " + std::to_string(value.AsInt()) + " in " + table.first);
  }

  // Some have a template for each of their looks.
  void CheckWindow(const std::string& file, const engine::Json& value) const {
    const std::string& name = value.AsString();
    const auto isOfIt = [&](const std::string& each) { return each.starts_with("templates/" + name); };
    if (!name.starts_with("UICtrl") || std::ranges::any_of(m_templates, isOfIt)) return;
    m_packing.mistakes.Add(m_packing.Shown(file), value.Line(), "no window has a template \"" + name + "\"");
  }

  Packing& m_packing;
  // Needs m_packing, which is declared above it and so is set first.
  const std::vector<std::string> m_templates = m_packing.FilesIn("templates");
  std::map<std::string, std::set<int64_t>, std::less<>> m_keys;  // of each table
  std::vector<std::pair<std::string, engine::Json>> m_files;
};

}  // namespace

void CheckRowLinks(Packing& packing) {
  Links links(packing);
  std::vector<std::string> files = packing.FilesIn("tables");
  for (const std::string& file : packing.FilesIn("texts"))
    if (file == "texts/en.json" || file.starts_with("texts/en/")) files.push_back(file);
  // One unreadable file stops the check, for its missing IDs would make good links look broken.
  if (std::ranges::all_of(files, [&](const std::string& file) { return links.Read(file); })) links.Check();
}

}  // namespace pack
