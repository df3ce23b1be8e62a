#pragma once
// What translations lack beside their English. tools/texts prints it, and the tests go through all languages.
//
//   pack::Translations texts(project);              // the checkout; the fonts come from mounted content
//   for (const std::string& fault : texts.Check("de").faults) ...
//
// What English each translation was made from is kept beside the tools, as a number a text: so it is noticed when the
// English has changed since.
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "ui/widgets/text/TextPlaces.h"

namespace pack {

struct TextReport {
  // That a player would see: a text is cut off, letters or values are missing.
  std::vector<std::string> faults;
  std::vector<std::string> notes;  // English stands there instead, or what the English no longer says
};

class Translations {
 public:
  static constexpr const char* kPseudo = "pseudo";  // English, a third longer and with marks on its letters

  explicit Translations(std::filesystem::path project);

  std::vector<std::string> Languages() const;  // without English
  TextReport Check(const std::string& language) const;
  void Seal(const std::string& language) const;  // its texts say what the English says now
  std::string AsJson(const std::string& language) const;

 private:
  struct Text {
    std::string file, words;  // "cards.json"
  };
  using Texts = std::map<int, Text>;
  Texts Read(const std::string& language) const;
  std::string SealOf(const std::string& language) const;  // its file
  void CheckLetters(const Texts& texts, TextReport& report) const;
  void CheckRoom(const Texts& texts, TextReport& report) const;

  std::filesystem::path m_project;
  Texts m_english;
  std::vector<ui::TextPlace> m_places;
};

}  // namespace pack
