/*
 * Cuts a source text into lines and every line into words, then hands the words out in order.
 * NextLine fills m_words and sets m_at back to the first word; the reading methods look at the
 * word at m_at, and those that take it move m_at on, so a line has to be fetched before its words
 * are asked for. What doesn't fit ends in Fail, which adds the file and the current line to the
 * reason.
 */
#include "pack/SourceLines.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Format.h"
#include "engine/base/Json.h"

namespace exploration {

using engine::Format;

namespace {

template <class Word>
std::vector<Word> Split(std::string_view line) {
  std::vector<Word> words;
  // The line `a "b c" // d` gives the words a and b c. An unquoted word ends only at a blank, so
  // a//b stays one word. A quote that isn't closed runs to the end of the line.
  for (size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos;) {
    const bool isQuoted = line[at] == '"';
    const size_t begin = at + isQuoted;
    const size_t end = std::min(line.find_first_of(isQuoted ? "\"" : " \t\r", begin), line.size());
    if (!isQuoted && line.substr(begin, 2) == "//") break;
    words.push_back({std::string(line.substr(begin, end - begin)), isQuoted});
    at = std::min(end + isQuoted, line.size());
  }
  return words;
}

}  // namespace

bool SourceLines::NextLine(std::string_view& source) {
  while (!source.empty()) {
    const size_t end = std::min(source.find('\n'), source.size());
    m_words = Split<Word>(source.substr(0, end));
    m_at = 0;
    // Empty lines and lines of mere comment count too, so that Fail names the line as an editor
    // shows it.
    ++m_line;
    // The last line may end without a line break, and then there is nothing beyond it to remove.
    source.remove_prefix(std::min(end + 1, source.size()));
    if (!m_words.empty()) return true;
  }
  return false;
}

void SourceLines::Fail(const std::string& reason) const { throw engine::JsonError(m_file, m_line, reason); }

bool SourceLines::IsNumber(std::string_view text, float& number) {
  // The whole word has to be a number: 12a stops at the a and is refused.
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}
bool SourceLines::IsNumberNext() const {
  float number = 0;
  return !IsAtEnd() && !m_words[m_at].isQuoted && IsNumber(m_words[m_at].text, number);
}
bool SourceLines::TakeIf(std::string_view word) {
  const bool isNext = !IsAtEnd() && !m_words[m_at].isQuoted && m_words[m_at].text == word;
  m_at += isNext;
  return isNext;
}

// The reference points into m_words and is good until the next NextLine.
const SourceLines::Word& SourceLines::Next(const char* what) {
  if (IsAtEnd()) Fail(Format("{} is missing", what));
  return m_words[m_at++];
}
float SourceLines::Real(const char* what) {
  float number = 0;
  const std::string& text = Next(what).text;
  if (!IsNumber(text, number)) Fail(Format("{} is expected in place of \"{}\"", what, text));
  return number;
}
// The first number is required, the others are taken as long as they follow. Fractions are cut
// off: 2.9 becomes 2.
std::vector<int> SourceLines::Numbers(const char* what) {
  std::vector<int> numbers{Number(what)};
  while (IsNumberNext()) numbers.push_back(Number(what));
  return numbers;
}
int SourceLines::IdOf(const std::string& text, const std::map<std::string, int>& ids) const {
  const auto at = ids.find(text);
  if (at == ids.end()) Fail(Format("\"{}\" has no id yet: texts/en/land_story.json gives it one", text));
  return at->second;
}

}  // namespace exploration
