/*
 * Packs the texts and the list of languages from JSON into bytes and reads them back for lookup.
 * Encode and Load of a table must agree on the layout: a count, then for each entry its key and
 * its string. A change to one needs the same change in the other.
 */
#include "config/tables/DictionaryTable.h"

#include "engine/base/JsonFields.h"

namespace config {
namespace {

constexpr int kRobotNameEndId = 60000;
constexpr size_t kUsualCount = 5000, kLeastRow = 8;  // rows; bytes of one

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
  // The search goes on behind the inserted text, so a replacement that contains `from` can't loop
  // forever.
  for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
}

// As translators write them: a line break as \n, and narrow spaces that our letters lack.
std::string Normalize(std::string text) {
  ReplaceAll(text, "\u202F", " ");
  ReplaceAll(text, "\\n", "\n");
  return text;
}

}  // namespace

void DictionaryTable::Load(std::string_view bytes) {
  Replace(*this, [bytes](DictionaryTable& next) {
    BinaryHelper in(bytes);
    size_t count = in.ReadCount(kLeastRow);
    // 300 texts still reserve 5000 rows, 12000 reserve 12000.
    next.m_list.Reserve(std::max(kUsualCount, count));
    for (size_t i = 0; i < count; ++i) {
      int id = in.ReadInt();
      std::string text = Normalize(in.ReadString());
      // Only now may the row be skipped: its text had to be read for the next id to be found.
      if (id < 1) continue;
      // Decided before the text is moved away. Ids 50000 to 59999 count, 60000 doesn't, nor does
      // an empty text.
      bool isName = id >= GameTable::ROBOT_NAME_BEGIN_ID && id < kRobotNameEndId && !text.empty();
      next.m_list.Add({id, std::move(text)});
      next.m_lanNameCount += isName;
    }
  });
}

std::string DictionaryTable::Encode(const engine::Json& source) {
  std::map<int, std::string> texts;
  FromJson(source, texts);
  // The map keeps an id once, so fewer texts than members means that two shared one.
  if (texts.size() != source.Members().size()) engine::FailField(source, "an id stands twice");
  BinaryHelper out;
  out.WriteCount(texts.size());
  for (const auto& [id, text] : texts) {
    // Load would drop such a text silently.
    if (id < 1) engine::FailField(source, "an id must be 1 or more");
    out.Write(id);
    out.Write(text);
  }
  return out.GetBytes();
}

void DictionaryMapTable::Load(std::string_view bytes) {
  Replace(*this, [bytes](DictionaryMapTable& next) {
    BinaryHelper in(bytes);
    for (size_t i = 0, count = in.ReadCount(); i < count; ++i) {
      // Read in a statement of its own, since the order in which arguments are evaluated isn't
      // fixed and the two strings could change places.
      std::string language = in.ReadString();
      if (!next.m_list.emplace(std::move(language), in.ReadString()).second) {
        throw DataError("a language stands twice");
      }
    }
  });
}

std::string DictionaryMapTable::Encode(const engine::Json& source) {
  std::map<std::string, std::string> files;
  FromJson(source, files);
  BinaryHelper out;
  out.WriteCount(files.size());
  for (const auto& [language, file] : files) {
    out.Write(language);
    out.Write(file);
  }
  return out.GetBytes();
}

const std::string* DictionaryMapTable::LookUp(std::string_view shortName) const {
  auto at = m_list.find(std::string(shortName));
  return at == m_list.end() ? nullptr : &at->second;
}

}  // namespace config
