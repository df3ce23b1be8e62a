#pragma once
// An SVG file taken apart, so that one of its groups can be read without the hundred others: a place has as many, and
// reading it takes longer than drawing.
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

class SvgParts {
 public:
  explicit SvgParts(std::string svg);
  SvgParts(const SvgParts&) = delete;

  // The drawing with that group alone, and whatever it uses.
  std::string With(const std::string& id) const;

 private:
  // An element that lies directly in the drawing or in its definitions.
  struct Part {
    std::string_view text;
    bool isDefined = false, isStyle = false;
    std::vector<std::string> ids, uses;
  };
  void AddPart(std::string_view text, bool isDefined);

  std::string m_svg;
  std::string_view m_head;  // up to the first element within it
  std::vector<Part> m_parts;
};

// What stands between `start` and the next `end`, wherever that is in the text.
std::vector<std::string> Between(std::string_view text, std::string_view start, char end);

}  // namespace pack
