/*
 * Holds the texts of a language against the English ones and reports what differs. The constructor
 * loads the English and the places where texts are shown; Read loads any other language anew at
 * each call, and Check, Seal and AsJson start from it. Seal stores a checksum of the English
 * beside every translated id, and Check later compares these with the English of now. While Check
 * looks at letters and room, it sets the global engine::CurrentLanguage.
 */
#include "pack/Texts.h"

#include <zlib.h>

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>

#include "engine/base/Format.h"
#include "engine/base/JsonFields.h"
#include "engine/base/Letters.h"
#include "engine/base/Plurals.h"
#include "engine/files/Files.h"
#include "engine/text/Font.h"
#include "engine/text/Language.h"
#include "pack/ThaiWords.h"

namespace pack {

namespace fs = std::filesystem;
using engine::Format;

namespace {

// Read leaves out ids from 50000 to 59999 in every language it loads, English included, so they
// count neither as missing nor as left over.
constexpr int kFirstName = 50000, kEndOfNames = 60000;  // of opponents: they are the same everywhere

std::string Load(const fs::path& file) {
  auto text = engine::Files::Read(file.string());
  if (!text) throw std::runtime_error(file.string() + " can't be read");
  return std::move(*text);
}

// A CRC-32 as eight hex digits. Even a changed space or comma gives another mark, and the seals
// that are stored then no longer match.
std::string MarkOf(const std::string& words) {
  return Format("{:08x}", crc32(0, reinterpret_cast<const Bytef*>(words.data()), uInt(words.size())));
}

// A text, apart from what it says.
struct Parts {
  // A value may be said once or several times, so a set is enough; tags have to occur equally
  // often, but in any order. areFormsWhole stays out of the comparison, since it belongs to one
  // language alone.
  std::set<int> values;
  std::multiset<std::string> tags;
  bool areFormsWhole = true;
  bool operator==(const Parts& other) const { return values == other.values && tags == other.tags; }
};
// Collects what stands in {} and <>. In {0|card|cards} the value is 0, and the two bars stand for
// two forms, which is whole when forms is 2. A value without bars has no forms and passes. A
// bracket that isn't closed ends the search.
Parts PartsOf(std::string_view text, size_t forms) {
  Parts parts;
  for (size_t at = 0; (at = text.find_first_of("{<", at)) != std::string_view::npos; ++at) {
    const size_t end = text.find(text[at] == '{' ? '}' : '>', at);
    if (end == std::string_view::npos) break;
    const std::string inside(text.substr(at + 1, end - at - 1));
    if (text[at] == '<') {
      parts.tags.insert(inside);
    } else {
      // atoi stops at the first bar, so the forms behind the number don't matter here.
      parts.values.insert(std::atoi(inside.c_str()));
      const auto bars = size_t(std::ranges::count(inside, '|'));
      parts.areFormsWhole = parts.areFormsWhole && (bars == 0 || bars == forms);
    }
    at = end;
  }
  return parts;
}

// "Play" becomes "Þļäý ȯ": who sees letters without marks has found a text that isn't in the tables.
std::string Pseudo(std::string_view words) {
  // Every letter of kMarked takes two bytes in UTF-8, so the letter at index 1 of kPlain, c, finds
  // its mark at byte 2. Both lists have to keep the same order, and a mark of another length would
  // shift all that follow.
  constexpr std::string_view kPlain = "aceginorsuyzACEGINORSUYZ";
  constexpr std::string_view kMarked = "äçéğîñöŕšüýžÄÇÉĞÎÑÖŔŠÜÝŽ";
  constexpr std::string_view kMore = " lõrém îpšüm";
  std::string text;
  size_t letters = 0;
  char closing = 0;
  for (const char c : words) {
    // Inside brackets nothing is replaced or counted, so values and tags stay those of the English
    // and pass the comparison in Check.
    const size_t at = closing ? kPlain.npos : kPlain.find(c);
    if (at == kPlain.npos) {
      text += c;
    } else {
      text += kMarked.substr(2 * at, 2);
    }
    if (closing) {
      if (c == closing) closing = 0;
    } else if (c == '{' || c == '<') {
      closing = c == '{' ? '}' : '>';
    } else {
      ++letters;
    }
  }
  // Adds 35 characters for every 100 bytes outside brackets, rounded up: 10 letters give (350 +
  // 99) / 100 = 4 more. kMore starts over when it is used up.
  for (size_t more = 0, at = 0; more < (letters * 35 + 99) / 100; ++more) {
    // Letters of kMore beyond ASCII have two bytes and are added whole; half of one would be
    // broken UTF-8.
    const size_t size = uint8_t(kMore[at]) < 0x80 ? 1 : 2;
    text += kMore.substr(at, size);
    at = (at + size) % kMore.size();
  }
  return text;
}

// One place in the game that shows many texts, such as a column of a table. The constructor turns
// it into one TextPlace for each id.
struct SharedPlace {
  std::string table, column;  // with the ids of the texts; else the place has one
  ui::TextPlace place;
  FIELDS(table, column, place)
};

// A file that doesn't exist leaves the value as it was.
template <class T>
void ReadJson(const fs::path& file, T& value) {
  if (fs::exists(file)) engine::FromJson(engine::Json::Parse(Load(file), file.string()), value);
}

// A table may be one file, a folder of pieces, or both, and a cell may hold one id or a list of
// them. Ids that occur repeatedly are kept once.
std::set<int> TextsOf(const fs::path& tables, const SharedPlace& shared) {
  if (shared.table.empty()) return {shared.place.id};
  std::set<int> ids;
  const auto read = [&](const fs::path& file) {
    const engine::Json table = engine::Json::Parse(Load(file), file.string());
    for (const engine::Json& row : table.Items()) {
      const engine::Json* cell = row.Find(shared.column);
      if (cell && !cell->IsArray()) ids.insert(int(cell->AsInt()));
      if (cell && cell->IsArray())
        for (const engine::Json& id : cell->Items()) ids.insert(int(id.AsInt()));
    }
  };
  if (fs::exists(tables / (shared.table + ".json"))) read(tables / (shared.table + ".json"));
  if (fs::exists(tables / shared.table))
    for (const auto& piece : fs::directory_iterator(tables / shared.table)) read(piece.path());
  // A wrong name of a table or column would otherwise leave the place unchecked without a word.
  if (ids.empty()) throw std::runtime_error(shared.table + " has no texts in " + shared.column);
  return ids;
}

}  // namespace

// The English comes first, because the pseudo language and all comparisons are made from
// m_english.
Translations::Translations(fs::path project) : m_project(std::move(project)) {
  m_english = Read("en");
  ReadJson(m_project / "tools/text-places.json", m_places);
  std::vector<SharedPlace> shared;
  ReadJson(m_project / "tools/text-places-shared.json", shared);
  for (SharedPlace& each : shared) {
    for (const int id : TextsOf(m_project / "content/tables", each)) {
      each.place.id = id;
      m_places.push_back(each.place);
    }
  }
}

// A language is found by its .json file directly in content/texts; a folder of pieces alone isn't
// enough. The set puts the names in order, whatever order the folder lists them in.
std::vector<std::string> Translations::Languages() const {
  std::set<std::string> found;
  for (const auto& file : fs::directory_iterator(m_project / "content/texts"))
    if (file.path().extension() == ".json" && file.path().stem() != "en") found.insert(file.path().stem());
  return {found.begin(), found.end()};
}

// The file LANGUAGE.json has to exist, or Load throws; the folder of pieces is optional. Pieces
// are read after it, so their words replace those of the same id.
Translations::Texts Translations::Read(const std::string& language) const {
  Texts texts;
  if (language == kPseudo) {
    for (const auto& [id, text] : m_english) texts[id] = {text.file, Pseudo(text.words)};
    return texts;
  }
  const fs::path folder = m_project / "content/texts";
  std::vector<fs::path> files{folder / (language + ".json")};
  if (fs::exists(folder / language))
    for (const auto& piece : fs::directory_iterator(folder / language)) files.push_back(piece.path());
  for (const fs::path& file : files) {
    std::map<int, std::string> all;
    const std::string source = Load(file);
    // Word ends are put into the source before it is parsed. Only runs of Thai letters get them,
    // so the JSON around them keeps its form.
    engine::FromJson(
        engine::Json::Parse(language == "th" ? SeparateThaiWords(source) : source, file.string()), all);
    for (const auto& [id, words] : all)
      if (id < kFirstName || id >= kEndOfNames) texts[id] = {file.filename().string(), words};
  }
  return texts;
}

std::string Translations::SealOf(const std::string& language) const {
  return (m_project / "tools/text-seals" / (language + ".txt")).string();
}

// Writes the file anew with a line for each translated id that the English has too: the id, a
// blank and the mark. Texts not yet translated get no line, nor do those the English no longer
// has.
void Translations::Seal(const std::string& language) const {
  std::string lines;
  for (const auto& [id, text] : Read(language))
    if (const auto english = m_english.find(id); english != m_english.end())
      lines += Format("{} {}\n", id, MarkOf(english->second.words));
  fs::create_directories(fs::path(SealOf(language)).parent_path());
  engine::Files::Write(SealOf(language), lines);
}

std::string Translations::AsJson(const std::string& language) const {
  std::map<std::string, std::string> all;
  // Names in a JSON object are strings, hence the ids are turned into text.
  for (const auto& [id, text] : Read(language)) all[std::to_string(id)] = text.words;
  return engine::ToJson(all).Dump();
}

// Faults are gathered one by one, notes by kind and file. All other languages are held against the
// English; nothing here stops at the first fault.
TextReport Translations::Check(const std::string& language) const {
  TextReport report;
  const Texts texts = Read(language);
  std::map<int, std::string> seals;
  // Without a file of seals the loop reads nothing, and no text counts as older. The same holds
  // for a single text that has no seal.
  std::ifstream sealed(SealOf(language));
  for (auto [id, mark] = std::pair(0, std::string()); sealed >> id >> mark;) seals[id] = mark;

  // Missing and older ids go under the file of the English, left over ones under the file of the
  // translation. A note then reads like "cards.json, missing: 12 15".
  std::map<std::string, std::string> missing, leftOver, older;  // ids, by their file
  const size_t forms = engine::CountPluralForms(language);
  for (const auto& [id, english] : m_english) {
    const auto found = texts.find(id);
    if (found == texts.end()) {
      missing[english.file] += Format(" {}", id);
      continue;
    }
    const std::string& words = found->second.words;
    const auto seal = seals.find(id);
    if (seal != seals.end() && seal->second != MarkOf(english.words))
      older[english.file] += Format(" {}", id);
    const auto say = [&](const char* what) {
      report.faults.push_back(
          Format("{} {}: {}: \"{}\", in English \"{}\"", found->second.file, id, what, words, english.words));
    };
    const Parts parts = PartsOf(words, forms);
    // The 2 only affects areFormsWhole of the English, which the comparison ignores.
    if (parts != PartsOf(english.words, 2)) say("other values or tags");
    // The pseudo language keeps the forms of the English as they are, so they aren't counted.
    if (language != kPseudo && !parts.areFormsWhole)
      say(forms == 1 ? "a word has one form here" : "a word lacks forms");
  }
  for (const auto& [id, text] : texts)
    if (!m_english.contains(id)) leftOver[text.file] += Format(" {}", id);
  for (const auto& [what, ids] :
       {std::pair("missing", missing), {"left over", leftOver}, {"older than the English", older}})
    for (const auto& [file, each] : ids) report.notes.push_back(Format("{}, {}:{}", file, what, each));
  // Has to be set before both checks and is put back after them. It is shared by the whole
  // program, so two languages can't be checked at the same time.
  engine::CurrentLanguage = {language, "", language == "ar"};
  CheckLetters(texts, report);
  CheckRoom(texts, report);
  engine::CurrentLanguage = {};
  return report;
}

void Translations::CheckLetters(const Texts& texts, TextReport& report) const {
  const auto font = engine::Font::Default();
  if (!font) return;
  // emplace keeps the first entry and the texts come by rising id, so each unknown letter is
  // reported once, with the lowest id that has it.
  std::map<char32_t, int> unknown;  // with a text that has it
  for (const auto& [id, text] : texts)
    for (size_t at = 0; at < text.words.size();) unknown.emplace(engine::NextLetter(text.words, at), id);
  // Control characters, the space and the word end U+200B need no picture in a font. For the rest
  // a fallback font is good enough.
  for (const auto& [letter, id] : unknown)
    if (letter > ' ' && letter != 0x200B && !font->Has(letter) && !font->Fallback({&letter, 1}))
      report.faults.push_back(
          Format("{} {}: no font has the letter U+{:04X}", texts.at(id).file, id, uint32_t(letter)));
}

void Translations::CheckRoom(const Texts& texts, TextReport& report) const {
  // A text may end up 2% below the smallest size before it is a fault. With a smallest size of 20
  // the limit is 19.6; a text that fits only at 16 is reported as 20 / 16 - 1 = 25% too long.
  constexpr float kSeen = 0.98f;
  for (const ui::TextPlace& place : m_places) {
    const auto text = texts.find(place.id), english = m_english.find(place.id);
    // Texts that lack a translation are already among the notes of Check.
    if (text == texts.end() || english == m_english.end()) continue;
    const float size = place.LargestSize(text->second.words);
    if (size >= place.smallest * kSeen) continue;
    report.faults.push_back(Format("{} {}: {:.0f}% too long for {}: \"{}\", in English \"{}\"",
                                   text->second.file, place.id, (place.smallest / size - 1) * 100,
                                   place.where, text->second.words, english->second.words));
  }
}

}  // namespace pack
