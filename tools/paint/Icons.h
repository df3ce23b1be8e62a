#pragma once
// The 3,400 soft 3D icons of the npm package @lobehub/fluent-emoji-3d, by their character, and the signs that the game
// has drawn itself in place of the commonest: content/signs.json says which.
#include <cstdint>
#include <map>
#include <mutex>
#include <string>

#include "paint/Canvas.h"

namespace pack {

// Alpha of the faint seam around the icons, which is no part of their shape.
constexpr float kIconHaze = 0.1f;

struct Icon {
  Canvas picture;
  bool isDrawn = false;  // by the game: it has an outline of its own
};

class Icons {
 public:
  explicit Icons(std::string modulesFolder);  // node_modules
  bool AreThere() const;

  // From then on the drawing stands for its name, and for that character.
  void AddSign(const std::string& name, std::string svg);
  void LetStandFor(const std::string& character, const std::string& name);  // throws std::runtime_error

  // All of these take a character ("❤️" and "❤" are the same) or a sign's name. What is typed stays as phones show it.
  bool Has(const std::string& icon) const;
  uint64_t Version(const std::string& icon) const;  // changes with the sign's drawing
  // Cut to what can be seen. May be called from several threads. Throws std::runtime_error.
  const Icon& Find(const std::string& icon, bool isTyped);
  // With its margins, as the text of a drawing shows it: "png;base64,...". By a sign's name or the numbers of the
  // character: "1f353". May be called from several threads. Throws std::runtime_error.
  const std::string& InText(const std::string& numbers);
  uint64_t VersionInText(const std::string& numbers) const;

 private:
  std::string FileOf(const std::string& character) const;  // empty when there is none
  using Sign = std::pair<const std::string, std::string>;  // its name and drawing
  static Canvas Draw(const Sign& sign);
  const Sign* FindSign(const std::string& icon) const;
  const Sign* FindSignByNumbers(const std::string& numbers) const;
  engine::Picture Whole(const std::string& numbers) const;

  std::string m_folder;
  std::map<std::string, std::string> m_signs;
  std::map<std::string, std::string> m_standsFor;  // a character's numbers, and the sign's name
  std::mutex m_mutex;
  std::map<std::pair<std::string, bool>, Icon> m_icons;
  struct Text {
    std::once_flag once;
    std::string text;
  };
  std::map<std::string, Text> m_texts;
};

}  // namespace pack
