#pragma once
// The language of the game: that of the phone, where the game has it. And which letters a name may have in
// it.
#include <string>
#include <string_view>

#include "core/NamedEnum.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"

namespace app {

// Named as the language's texts are.
NAMED_ENUM(LanguageEnum, int32_t, en, ar, nl, fr, de, hi, id, it, ja, ko, pt, ru, es, th, tr, vi,
           zhSimplified, zhTraditional)

class MultipleLanguageManager : public core::SingletonBase<MultipleLanguageManager> {
 public:
  // Chooses the language and loads its texts; English ones stand in for what it lacks. Letters that still have to come are
  // waited for, for a moment: without them this run is English.
  engine::Task<> Init();
  // As far as letters and texts are here: the page that covers the start has words while more is fetched.
  void ReadTexts();
  int TextsRead() const { return m_textsRead; }  // how often: words that were shown before are taken anew
  LanguageEnum CurLanguage = LanguageEnum::en;

  static LanguageEnum LanguageOf(std::string_view deviceLanguage, std::string_view country);
  std::string MatchInput(std::string_view text) const;         // without letters that names can't have
  static std::string MatchAnyLanguage(std::string_view text);  // ...and others' names neither

 private:
  friend class core::SingletonBase<MultipleLanguageManager>;
  MultipleLanguageManager() = default;
  int m_textsRead = 0;
};

}  // namespace app
