#pragma once
// What people write about a land, line by line and word by word. What stands in quotes is one word; what follows // is
// for people.
//
//   while (NextLine(source)) {
//     const std::string& what = Next("what it is").text;
//     const int price = Number("its price");
//   }
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace exploration {

class SourceLines {
 protected:
  struct Word {
    std::string text;
    bool isQuoted = false;
  };

  explicit SourceLines(std::string file) : m_file(std::move(file)) {}
  bool NextLine(std::string_view& source);  // the next that says something; false: there is none
  [[noreturn]] void Fail(const std::string& reason) const;  // throws engine::JsonError with file and line

  bool IsAtEnd() const { return m_at >= m_words.size(); }
  bool IsNumberNext() const;
  bool IsQuotedNext() const { return !IsAtEnd() && m_words[m_at].isQuoted; }
  bool TakeIf(std::string_view word);  // it is the next one
  const Word& Next(const char* what);  // `what` is said to be missing when the line is over
  float Real(const char* what);
  int Number(const char* what) { return int(Real(what)); }
  std::vector<int> Numbers(const char* what);
  int IdOf(const std::string& text, const std::map<std::string, int>& ids) const;  // of what is said
  static bool IsNumber(std::string_view text, float& number);

  const std::string m_file;
  std::vector<Word> m_words;
  size_t m_at = 0;
  int m_line = 0;
};

}  // namespace exploration
