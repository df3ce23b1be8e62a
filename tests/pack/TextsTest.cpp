// Texts in all languages: they fit where they stand, and say what is put into them.
#include "pack/Texts.h"

#include <gmock/gmock.h>

#include "engine/content/Content.h"
#include "support/Pictures.h"
#include "support/TemporaryFolder.h"

namespace {

using pack::TextReport;
using pack::Translations;
using testing::ElementsAre;
using testing::HasSubstr;

// Faults and notes are told apart: a wrong form or a lost tag is a fault, while a missing or left
// over text is a note.
TEST(TextsTest, SaysWhatATranslationLacks) {
  const tests::TemporaryFolder folder;
  const std::string texts = folder.Path() + "/content/texts/";
  std::filesystem::create_directories(texts + "en");
  // Reads the folder anew at each call, so files written in between are seen.
  const auto check = [&](const char* language) { return Translations(folder.Path()).Check(language); };
  engine::Files::Write(texts + "en.json", R"({"1": "{0} {0|win|wins}", "2": "Play <b>now</b>", "3": "Go!"})");
  engine::Files::Write(texts + "en/more.json", R"({"4": "Later", "50001": "Anna"})");
  engine::Files::Write(texts + "ru.json",
                       R"({"1": "{0} {0|победа|побед}", "2": "Играй", "3": "Вперёд!", "9": "Да"})");
  const TextReport russian = check("ru");
  // Russian needs more forms after a number than the two of English, and only two are given. Text
  // 2 has lost its <b>.
  EXPECT_THAT(russian.faults,
              ElementsAre(HasSubstr("1: a word lacks forms"), HasSubstr("2: other values or tags")));
  // Text 50001 is missing in Russian too, but gets no note.
  EXPECT_THAT(russian.notes, ElementsAre("more.json, missing: 4", "ru.json, left over: 9"));

  // Sealing ties the translation to the present English. Nothing is older yet, so the two notes
  // remain; once "Go!" becomes "Stop!", text 3 is reported.
  Translations(folder.Path()).Seal("ru");
  EXPECT_EQ(check("ru").notes.size(), 2u);
  engine::Files::Write(texts + "en.json",
                       R"({"1": "{0} {0|win|wins}", "2": "Play <b>now</b>", "3": "Stop!"})");
  EXPECT_THAT(check("ru").notes, testing::Contains("en.json, older than the English: 3"));
}

// When templates have changed, tools/texts --places measures their room anew.
TEST(TextsTest, AllLanguagesFit) {
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  engine::Content::Reset();
  engine::Content::Mount((folder / "content/game.pack").string());
  const Translations texts(tests::SourceFolder());
  std::vector<std::string> languages = texts.Languages();
  // The pseudo language isn't among those listed, so it is added by hand.
  languages.push_back(Translations::kPseudo);
  for (const std::string& language : languages) {
    const TextReport report = texts.Check(language);
    // Each fault fails the test without ending it, so one run names them all; notes are just
    // printed.
    for (const std::string& fault : report.faults) ADD_FAILURE() << language << ": " << fault;
    for (const std::string& note : report.notes) std::printf("%s: %s\n", language.c_str(), note.c_str());
  }
  engine::Content::Reset();
}

}  // namespace
