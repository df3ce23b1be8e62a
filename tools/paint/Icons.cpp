/*
 * Turns a character or a sign's name into a picture: a cut canvas from Find, or a PNG as base64
 * text from InText. Both look for a sign first, unless Find is told that the icon is typed, and
 * otherwise read a .webp file and clean its edge. Characters are compared by their numbers without
 * kVariant, so both spellings meet in one entry. m_mutex guards the two caches but not the signs,
 * so AddSign and then LetStandFor have to be done before threads share the object.
 */
#include "paint/Icons.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

#include "engine/draw/Picture.h"
#include "engine/files/Files.h"
#include "paint/Drawings.h"
#include "paint/Fingerprint.h"

namespace pack {
namespace {

constexpr const char* kVariant = "fe0f";  // "shown in colour"; files have it where the character needs it
constexpr int kSignSize = 320;            // pixels; large enough for whatever shows one

// "1f3f4-200d-2620": the characters' numbers, without kVariant. Empty when it isn't UTF-8.
std::vector<std::string> Numbers(const std::string& text) {
  std::vector<std::string> numbers;
  for (size_t at = 0; at < text.size();) {
    uint8_t first = uint8_t(text[at]);
    // The first byte tells the length, and its low bits begin the number. For F0 9F 8D 93 that is
    // 4 bytes and a start of 0; six bits from each further byte make it 1f, 7cd and at last 1f353.
    size_t length = first < 0x80 ? 1 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    if (at + length > text.size()) return {};
    uint32_t number = length == 1 ? first : first & (0xFFu >> (length + 1));
    for (size_t i = 1; i < length; ++i) number = number << 6 | (uint8_t(text[at + i]) & 0x3F);
    char hex[16];
    std::snprintf(hex, sizeof hex, "%04x", number);
    // The string_view makes this compare letters; two plain char pointers would compare addresses.
    if (hex != std::string_view(kVariant)) numbers.push_back(hex);
    at += length;
  }
  return numbers;
}

std::string Joined(const std::vector<std::string>& numbers) {
  std::string joined;
  for (const std::string& number : numbers) joined += (joined.empty() ? "" : "-") + number;
  return joined;
}

bool IsSolid(const Canvas& icon, int x, int y) {
  // Places outside the canvas count as not solid, so callers may ask for neighbours beyond the
  // border.
  return x >= 0 && y >= 0 && x < icon.width && y < icon.height && icon.At(x, y).a >= 0.96f;
}

// The icons were compressed with some loss: a faint haze lies around them, and their edges took on colours
// from nowhere. The haze goes, and the edge gets the colour of what lies further inside.
Canvas WithCleanEdge(const Canvas& icon) {
  constexpr float kHaze = 0.08f;
  constexpr int kReach = 2;
  std::vector<bool> isInside(icon.pixels.size());
  for (int y = 0; y < icon.height; ++y) {
    for (int x = 0; x < icon.width; ++x) {
      // Inside means solid with four solid neighbours. Those pixels stay as they are and lend
      // their colour to the edge.
      isInside[size_t(y * icon.width + x)] = IsSolid(icon, x, y) && IsSolid(icon, x - 1, y) &&
                                             IsSolid(icon, x + 1, y) && IsSolid(icon, x, y - 1) &&
                                             IsSolid(icon, x, y + 1);
    }
  }
  // Changes go into a copy while colours are read from the icon, so a mended pixel never feeds the
  // next one.
  Canvas result = icon;
  for (int y = 0; y < icon.height; ++y) {
    for (int x = 0; x < icon.width; ++x) {
      Pixel& pixel = result.At(x, y);
      if (pixel.a <= 0 || isInside[size_t(y * icon.width + x)]) continue;
      // Stretches what lies above the haze over the full range: 0.08 becomes 0, 0.54 becomes 0.5,
      // and 1 stays 1.
      float alpha = std::max(0.0f, (pixel.a - kHaze) / (1 - kHaze)), weights = 0;
      Pixel inside;
      for (int ny = std::max(0, y - kReach); ny <= std::min(icon.height - 1, y + kReach); ++ny) {
        for (int nx = std::max(0, x - kReach); nx <= std::min(icon.width - 1, x + kReach); ++nx) {
          if (!isInside[size_t(ny * icon.width + nx)]) continue;
          // The distance can't be 0 here: the pixel itself isn't inside, or the loop would have
          // skipped it.
          float weight = 1 / float((nx - x) * (nx - x) + (ny - y) * (ny - y));
          // Colours are multiplied by their alpha. Dividing by it gives the bare colour, which
          // later takes the edge's own alpha.
          inside = inside + icon.At(nx, ny) * (weight / icon.At(nx, ny).a);
          weights += weight;
        }
      }
      // Without an inside pixel in reach, as in thin parts, the pixel keeps its colour and just
      // gets the new alpha.
      pixel = weights > 0 ? inside * (alpha / weights) : pixel * (alpha / pixel.a);
    }
  }
  return result;
}

}  // namespace

Icons::Icons(std::string modulesFolder)
    : m_folder(std::move(modulesFolder) + "/@lobehub/fluent-emoji-3d/assets/") {}

bool Icons::AreThere() const { return engine::Files::Exists(m_folder + "2b50.webp"); }

void Icons::AddSign(const std::string& name, std::string svg) { m_signs[name] = std::move(svg); }

void Icons::LetStandFor(const std::string& character, const std::string& name) {
  // Signs are never removed, so this check lets FindSign rely on finding each name in m_standsFor.
  if (!m_signs.contains(name)) throw std::runtime_error("there is no sign " + name);
  m_standsFor[Joined(Numbers(character))] = name;
}

Canvas Icons::Draw(const Sign& sign) {
  try {
    // The drawn canvas comes with its place. Cutting from the negative of it brings back the whole
    // square: with left at 20 the cut starts at -20.
    const PlacedCanvas drawn = DrawSvg({.text = std::make_shared<const std::string>(sign.second)}, kSignSize, kSignSize);
    return Cut(drawn.canvas, {-drawn.left, -drawn.top, kSignSize, kSignSize});
  } catch (const std::runtime_error& e) {
    throw std::runtime_error("the sign " + sign.first + ": " + e.what());
  }
}

const Icons::Sign* Icons::FindSign(const std::string& icon) const {
  // A name wins over a character. The pointer returned leads into the map, whose entries stay
  // where they are when others are added.
  auto sign = m_signs.find(icon);
  if (sign == m_signs.end()) {
    const auto stands = m_standsFor.find(Joined(Numbers(icon)));
    if (stands != m_standsFor.end()) sign = m_signs.find(stands->second);
  }
  return sign == m_signs.end() ? nullptr : &*sign;
}

std::string Icons::FileOf(const std::string& character) const {
  std::vector<std::string> numbers = Numbers(character);
  // Each number doubles the names to try, so eight of them already mean up to 256 questions to the
  // disk.
  if (numbers.empty() || numbers.size() > 8) return {};
  // The mark for colour may follow any of the characters; few have more than two places for it.
  for (uint32_t marked = 0; marked < 1u << numbers.size(); ++marked) {
    // Each bit of "marked" puts kVariant behind one number. For "2764", 0 tries "2764.webp" and 1
    // tries "2764-fe0f.webp"; the first file found wins.
    std::string name;
    for (size_t i = 0; i < numbers.size(); ++i) {
      name += (name.empty() ? "" : "-") + numbers[i];
      if (marked >> i & 1) name += std::string("-") + kVariant;
    }
    std::string path = m_folder + name + ".webp";
    if (engine::Files::Exists(path)) return path;
  }
  return {};
}

// Signs count here, but Find with isTyped goes by files alone and throws for a sign's name that
// has none.
bool Icons::Has(const std::string& icon) const { return FindSign(icon) || !FileOf(icon).empty(); }

uint64_t Icons::Version(const std::string& icon) const {
  const Sign* sign = FindSign(icon);
  // 0 stands for whatever has no sign, be it an icon from a file or nothing at all.
  return sign ? Fingerprint(sign->second) : 0;
}

const Icons::Sign* Icons::FindSignByNumbers(const std::string& numbers) const {
  std::string plain = numbers;
  // The keys of m_standsFor have no kVariant, so "2764-fe0f" must lose these five letters to be
  // found as "2764".
  if (const size_t at = plain.find(std::string("-") + kVariant); at != std::string::npos) plain.erase(at, 5);
  const auto stands = m_standsFor.find(plain);
  return FindSign(stands == m_standsFor.end() ? numbers : stands->second);
}

uint64_t Icons::VersionInText(const std::string& numbers) const {
  const Sign* sign = FindSignByNumbers(numbers);
  return sign ? Fingerprint(sign->second) : 0;
}

const std::string& Icons::InText(const std::string& numbers) {
  std::unique_lock lock(m_mutex);
  // The lock covers just the search in the map. Entries don't move, so the reference holds after
  // unlocking, and different icons can be drawn side by side.
  Text& shown = m_texts[numbers];
  lock.unlock();
  // Threads that want the same icon wait for the first one. If drawing throws, the flag stays
  // unset and the next call tries again.
  std::call_once(shown.once, [&] { shown.text = "png;base64," + Base64(Whole(numbers).ToPng()); });
  return shown.text;
}

engine::Picture Icons::Whole(const std::string& numbers) const {
  if (const Sign* sign = FindSignByNumbers(numbers)) return ToPicture(Draw(*sign));
  // The numbers must name the file exactly, with kVariant where it has it; FileOf isn't asked
  // here.
  auto bytes = engine::Files::Read(m_folder + numbers + ".webp");
  if (!bytes) throw std::runtime_error("there is no icon " + numbers);
  return ToPicture(WithCleanEdge(FromPicture(*engine::Picture::Decode(numbers, *bytes))));
}

const Icon& Icons::Find(const std::string& icon, bool isTyped) {
  // isTyped belongs to the key because one character can have both a sign and a file.
  const std::pair key(icon, isTyped);
  {
    std::lock_guard lock(m_mutex);
    if (auto at = m_icons.find(key); at != m_icons.end()) return at->second;
  }
  const Sign* sign = isTyped ? nullptr : FindSign(icon);
  Canvas canvas;
  if (sign) {
    canvas = Draw(*sign);
  } else {
    const std::string path = FileOf(icon);
    if (path.empty()) throw std::runtime_error("there is no icon \"" + icon + "\"");
    canvas = WithCleanEdge(FromPicture(*engine::Picture::Decode(path, engine::Files::Read(path).value_or(""))));
  }
  canvas = Cut(canvas, Visible(canvas));
  std::lock_guard lock(m_mutex);
  // Drawing ran without the lock, so another thread may have stored the same icon by now. emplace
  // then keeps the earlier one, and references already handed out stay good.
  return m_icons.emplace(key, Icon{std::move(canvas), sign != nullptr}).first->second;
}

}  // namespace pack
