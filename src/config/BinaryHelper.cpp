/*
 * Translates between the UTF-16LE texts of the files and the UTF-8 strings of the program, and
 * checks counts before anyone relies on them. Reading moves m_at through a view of foreign bytes,
 * writing appends to m_written, and neither touches the state of the other. A broken character
 * becomes a replacement and the text goes on; only data that is too short throws.
 */
#include "config/BinaryHelper.h"

#include <bit>

namespace config {
namespace {

static_assert(std::endian::native == std::endian::little, "the files are read as they lie in memory");

constexpr char32_t kReplacement = 0xFFFD;  // stands for what is no character

void AppendUtf8(std::string& out, char32_t c) {
  if (c < 0x80) {
    out += char(c);
  } else if (c < 0x800) {
    // The shift binds before the bar: 0xE9 becomes 0xC3 0xA9.
    out += {char(0xC0 | c >> 6), char(0x80 | (c & 63))};
  } else if (c < 0x10000) {
    out += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  } else {
    out += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)),
            char(0x80 | (c & 63))};
  }
}

// The next character; `at` moves past it, or past one byte of what is none.
char32_t TakeUtf8(std::string_view text, size_t& at) {
  uint8_t first = uint8_t(text[at++]);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  // 0x80 to 0xC1 can't begin a character, and above 0xF4 lies nothing valid.
  if (first < 0xC2 || first > 0xF4 || at + more > text.size()) return kReplacement;
  char32_t c = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    uint8_t next = uint8_t(text[at + i]);
    if ((next & 0xC0) != 0x80) return kReplacement;
    c = c << 6 | (next & 63);
  }
  constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
  // Refuses long spellings of small values, such as E0 80 80 for 0, and lone halves of pairs. `at`
  // has passed only the first byte, so the next call looks at the others anew.
  if (c < kLeast[more] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) return kReplacement;
  at += more;
  return c;
}

}  // namespace

void BinaryHelper::FailCutShort() { throw DataError("the data ends too early"); }

size_t BinaryHelper::ReadCount(size_t leastSize) {
  int32_t count = ReadInt();
  if (count <= 0) return 0;
  // Dividing can't overflow as a product might. With 4000 bytes left and at least 8 for each, 1000
  // elements are refused.
  if (size_t(count) > Left() / leastSize) FailCutShort();
  return size_t(count);
}

std::string BinaryHelper::ReadString() {
  size_t size = ReadCount();
  const char* bytes = m_bytes.data() + m_at;
  // Moves by the full length, even an odd one: of 7 bytes three units are read and the last is
  // skipped.
  m_at += size;
  auto unit = [bytes](size_t i) { return uint16_t(uint8_t(bytes[2 * i]) | uint8_t(bytes[2 * i + 1]) << 8); };
  size_t units = size / 2, plain = 0;
  std::string text(units, '\0');
  // Plain ASCII is copied straight into the prepared space; from the first other unit on,
  // characters are appended.
  for (; plain < units && unit(plain) < 0x80; ++plain) text[plain] = char(unit(plain));
  text.resize(plain);
  for (size_t i = plain; i < units; ++i) {
    char32_t c = unit(i);
    if (c >= 0xD800 && c < 0xE000) {  // half of a character; its other half must follow
      bool isPair = c < 0xDC00 && i + 1 < units && (unit(i + 1) & 0xFC00) == 0xDC00;
      // D83D and DE00 give 0x1F600. The second half is consumed here by ++i.
      c = isPair ? 0x10000 + ((c & 0x3FF) << 10 | (unit(++i) & 0x3FF)) : kReplacement;
    }
    AppendUtf8(text, c);
  }
  return text;
}

void BinaryHelper::Write(std::string_view text) {
  size_t start = m_written.size();
  // Holds the place of the length, which is known only after the conversion and copied in at the
  // end.
  Write(int32_t(0));
  for (size_t at = 0; at < text.size();) {
    char32_t c = TakeUtf8(text, at);
    if (c < 0x10000) {
      Append(uint16_t(c));
    } else {
      Append(uint16_t(0xD800 | (c - 0x10000) >> 10));
      Append(uint16_t(0xDC00 | (c & 0x3FF)));
    }
  }
  int32_t size = int32_t(m_written.size() - start - sizeof(int32_t));
  std::memcpy(m_written.data() + start, &size, sizeof size);
}

}  // namespace config
