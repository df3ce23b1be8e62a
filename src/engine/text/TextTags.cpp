/*
 * Splits a text into letters that each point to a style, with icons and links listed beside them.
 * TagReader goes through the text once and keeps a stack of open tags, whose top holds the style
 * for the next letter; Apply pushes a copy for a tag that stays open, and Close takes it out
 * again. What isn't accepted as a tag is read as plain letters, beginning with its '<'. Tags are
 * views into the settings' text, which has to outlive the reading.
 */
#include "engine/text/TextTags.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>

#include "engine/base/Letters.h"

namespace engine {

namespace {

// The whole text must be a number: "12" is read, while "12px" and an empty text give nothing.
std::optional<float> ReadNumber(std::string_view text) {
  float number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

std::optional<uint32_t> ReadHex(std::string_view text) {
  uint32_t number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, 16);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

std::optional<Color> ReadColor(std::string_view text) {
  struct Named {
    std::string_view name;
    uint32_t rgb;
  };
  static constexpr std::array<Named, 10> named{{{"black", 0x000000},
                                                {"blue", 0x0000FF},
                                                {"gray", 0x808080},
                                                {"green", 0x008000},
                                                {"grey", 0x808080},
                                                {"orange", 0xFF8000},
                                                {"purple", 0xA020F0},
                                                {"red", 0xFF0000},
                                                {"white", 0xFFFFFF},
                                                {"yellow", 0xFFEB04}}};
  for (const Named& each : named) {
    if (each.name == text) return Color::Hex(each.rgb);
  }
  if (!text.starts_with('#')) return std::nullopt;
  const auto number = ReadHex(text.substr(1));
  if (!number) return std::nullopt;
  // Six digits are a colour, eight add its alpha: "#FF000080" gives FF0000 and 128 / 255, about
  // half. Other lengths, such as "#FFF", give nothing.
  if (text.size() == 7) return Color::Hex(*number);
  if (text.size() == 9) return Color::Hex(*number >> 8, float(*number & 255) / 255);
  return std::nullopt;
}

// A tag as it was written: <name=value more="..." />.
struct Tag {
  std::string_view name, value, rest;
  bool closes = false;

  std::string_view Get(std::string_view attribute) const {
    // The blank in front keeps "size=" from being found within a longer name.
    const std::string key = " " + std::string(attribute) + "=";
    size_t at = rest.find(key);
    if (at == std::string_view::npos) return {};
    std::string_view found = rest.substr(at + key.size());
    if (found.starts_with('"')) return found.substr(1, found.find('"', 1) - 1);
    return found.substr(0, found.find_first_of(" /"));
  }
};

// For "color=red" the name is "color", the value "red" and the rest "=red". The rest keeps its
// first sign, as Get looks for a blank before each attribute.
Tag TakeApart(std::string_view inner) {
  Tag tag;
  if (inner.starts_with('/')) tag.closes = true, inner.remove_prefix(1);
  const size_t nameEnd = inner.find_first_of("= /");
  tag.name = inner.substr(0, nameEnd);
  if (nameEnd == std::string_view::npos) return tag;
  tag.rest = inner.substr(nameEnd);
  if (tag.rest.starts_with('=')) {
    std::string_view value = tag.rest.substr(1);
    tag.value =
        value.starts_with('"') ? value.substr(1, value.find('"', 1) - 1) : value.substr(0, value.find(' '));
  }
  return tag;
}

// Underlines are taken out, though the house's letters have none.
bool IsKnown(std::string_view tag) {
  // Apply deals with "br", "sprite" and "quad" before it asks here, and they never stay open.
  static constexpr std::array<std::string_view, 8> known{"alpha", "b",    "color", "gradient",
                                                         "i",     "link", "size",  "u"};
  return std::find(known.begin(), known.end(), tag) != known.end();
}

class TagReader {
 public:
  // Sizes in tags are divided by the font size, so it is kept above 0.
  explicit TagReader(const TextSettings& settings)
      : m_settings(settings), m_fontSize(std::max(settings.fontSize, 1e-3f)) {
    // The bottom entry belongs to no tag and Close never takes it out, so there is always a style
    // on top.
    m_open.push_back({"", {.color = settings.color}});
  }

  TaggedText Read() {
    const std::string_view text = m_settings.text;
    for (size_t at = 0; at < text.size();) {
      if (text[at] == '<' && m_settings.richText) {
        const size_t end = text.find('>', at);
        if (end != std::string_view::npos && Apply(TakeApart(text.substr(at + 1, end - at - 1)), int(at))) {
          at = end + 1;
          continue;
        }
      }
      const size_t start = at;
      const char32_t code = NextLetter(text, at);
      if (Asset<Sprite> picture = PictureOf(code)) {
        AddIcon(std::move(picture), {1, 1}, int(start));
      } else if (code != '\r') {
        Add(code, int(start));
      }
    }
    return std::move(m_result);
  }

 private:
  struct Open {
    std::string_view tag;
    TextStyle style;
  };

  void Add(char32_t code, int byte, int icon = -1) {
    // Neighbours with equal styles share one entry. ShapeText joins letters by style number, so a
    // tag that changes nothing, such as "u", doesn't part them.
    if (m_result.styles.empty() || !(m_result.styles.back() == m_open.back().style)) {
      m_result.styles.push_back(m_open.back().style);
    }
    m_result.letters.push_back({code, byte, int(m_result.styles.size()) - 1, icon});
  }

  void AddIcon(Asset<Sprite> sprite, Vec2 size, int byte) {
    m_result.icons.push_back({std::move(sprite), size});
    Add(0xFFFC, byte, int(m_result.icons.size()) - 1);
  }

  // False when this is no tag after all, and is to be shown as it stands.
  bool Apply(const Tag& tag, int byte) {
    if (tag.closes) return Close(tag.name);
    TextStyle style = m_open.back().style;
    if (tag.name == "br") return Add('\n', byte), true;
    if (tag.name == "sprite") {
      const std::string_view name = tag.Get("name").empty() ? tag.value : tag.Get("name");
      Asset<Sprite> sprite = Load<Sprite>(name);
      const Vec2 pixels = sprite ? sprite->PixelSize() : Vec2{1, 1};
      // The height is 1 and the width follows the picture: 64 by 32 pixels give 2 by 1.
      return AddIcon(std::move(sprite), {pixels.x / pixels.y, 1}, byte), true;
    }
    if (tag.name == "quad") {
      // At a font size of 20, a size of 40 and a width of 0.5 give an icon 2 high and 1 wide.
      const float size = ReadNumber(tag.Get("size")).value_or(m_fontSize) / m_fontSize;
      return AddIcon(nullptr, {size * ReadNumber(tag.Get("width")).value_or(1), size}, byte), true;
    }
    if (tag.name == "color") {
      const auto color = ReadColor(tag.value);
      if (!color) return false;
      // Fading the whole text fades its coloured parts too: 0.5 in the tag and 0.5 in the settings
      // give 0.25.
      style.color = color->WithAlpha(color->a * m_settings.color.a);
    } else if (tag.name == "alpha") {
      const auto alpha = tag.value.size() == 3 ? ReadHex(tag.value.substr(1)) : std::nullopt;
      if (!alpha) return false;
      // Holds until the next one, whatever tags end in between.
      for (Open& open : m_open) open.style.color.a = float(*alpha) / 255 * m_settings.color.a;
      // Nothing is pushed, yet Close lets an end tag of this name vanish, as IsKnown lists it.
      return true;
    } else if (tag.name == "size") {
      const bool isShare = tag.value.ends_with('%');
      const auto size = ReadNumber(tag.value.substr(0, tag.value.size() - (isShare ? 1 : 0)));
      if (!size || *size <= 0) return false;
      // Both kinds go by the text's own size, not by the tag around them: at 20, "30" gives 1.5
      // and "50%" gives 0.5.
      style.scale = isShare ? *size / 100 : *size / m_fontSize;
    } else if (tag.name == "b") {
      style.bold = true;
    } else if (tag.name == "i") {
      style.italic = true;
    } else if (tag.name == "link") {
      // Each link tag gets a number of its own, even for a name used before.
      style.link = int(m_result.links.size());
      m_result.links.emplace_back(tag.value);
    } else if (tag.name == "gradient") {
      style.gradient = Load<TextLook>(tag.value);
    } else if (!IsKnown(tag.name)) {
      return false;
    }
    m_open.push_back({tag.name, std::move(style)});
    return true;
  }

  // Ends the innermost tag of that name; others stay open.
  bool Close(std::string_view name) {
    for (size_t i = m_open.size() - 1; i > 0; --i) {
      if (m_open[i].tag != name) continue;
      // Tags opened later hold a copy of what this one set, so that goes back to the value
      // outside. None of them has the same name, so they lose nothing that they set themselves.
      const TextStyle outer = m_open[i - 1].style;
      for (size_t k = i + 1; k < m_open.size(); ++k) {
        if (name == "color") m_open[k].style.color = outer.color;
        if (name == "size") m_open[k].style.scale = outer.scale;
        if (name == "link") m_open[k].style.link = outer.link;
        if (name == "b") m_open[k].style.bold = outer.bold;
        if (name == "i") m_open[k].style.italic = outer.italic;
        if (name == "gradient") m_open[k].style.gradient = outer.gradient;
      }
      m_open.erase(m_open.begin() + ptrdiff_t(i));
      return true;
    }
    // An end tag without a beginning vanishes if its name is known; others are shown as text.
    return IsKnown(name);
  }

  const TextSettings& m_settings;
  const float m_fontSize;
  std::vector<Open> m_open;
  TaggedText m_result;
};

}  // namespace

bool IsPicture(char32_t letter) {
  return (letter >= 0x2190 && letter <= 0x2BFF) || (letter >= 0xE000 && letter <= 0xF8FF) ||
         letter == 0xFFFD || (letter >= 0x1F000 && letter <= 0x1FFFF);
}

// Gives null where no sprite is found, and Read then keeps the letter for the fonts.
Asset<Sprite> PictureOf(char32_t letter) {
  if (!IsPicture(letter)) return nullptr;
  std::string name = "emoji_";
  AddLetter(letter, name);
  return Load<Sprite>(name);
}

TaggedText ReadTags(const TextSettings& settings) { return TagReader(settings).Read(); }

}  // namespace engine
