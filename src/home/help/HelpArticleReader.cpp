/*
 * Turns an article's HTML into a flat list of pieces in one pass. Read cuts the text at each '<':
 * what stands before it goes through Decoded and Write into m_text, and TakeTag hands the tag to
 * Apply, which changes the state (bold, italic, link, lists) or calls End. End closes the piece in
 * m_text and sets the kind of the next one. Entities are decoded only after the cutting, so an
 * escaped '<' stays text, and ShownAsWritten keeps it from becoming a tag in the output.
 */
#include "home/help/HelpArticleReader.h"

#include <algorithm>
#include <charconv>
#include <map>

#include "core/utils/Texts.h"
#include "engine/base/Letters.h"
#include "home/help/HelpDesk.h"

namespace home {
namespace {

using core::Utils::Lower;
using engine::AddLetter;
using Kind = ArticlePiece::Kind;

bool IsSpace(char letter) { return std::string_view(" \t\r\n").find(letter) != std::string_view::npos; }

// "&amp;" and its like; what is none stands as it is written.
std::string Decoded(std::string_view text) {
  static const std::map<std::string_view, std::string_view> names{
      {"amp", "&"},   {"lt", "<"},    {"gt", ">"},     {"quot", "\""}, {"apos", "'"},  {"nbsp", " "},
      {"ndash", "–"}, {"mdash", "—"}, {"hellip", "…"}, {"ldquo", "“"}, {"rdquo", "”"}, {"lsquo", "‘"},
      {"rsquo", "’"}, {"bull", "•"},  {"times", "×"},  {"euro", "€"}};
  constexpr size_t kLongest = 10;
  std::string decoded;
  for (size_t at = 0; at < text.size(); ++at) {
    const size_t end = text[at] == '&' ? text.find(';', at) : std::string_view::npos;
    // A ';' too far away belongs to the sentence and not to the '&', as in "Q & A, for all;". The
    // '&' is then written as it is.
    if (end == std::string_view::npos || end - at > kLongest) {
      decoded += text[at];
      continue;
    }
    const std::string_view name = text.substr(at + 1, end - at - 1);
    uint32_t code = 0;
    const bool isHex = name.starts_with("#x") || name.starts_with("#X");
    // The digits begin after "#" or "#x": "#65" and "#x41" both give 'A'. A code below the space,
    // or one that is no number, leaves the '&' as written.
    const char* first = name.data() + (isHex ? 2 : 1);
    if (const auto known = names.find(name); known != names.end()) {
      decoded += known->second;
    } else if (name.starts_with('#') && first < name.data() + name.size() &&
               std::from_chars(first, name.data() + name.size(), code, isHex ? 16 : 10).ec == std::errc() &&
               code >= ' ') {
      AddLetter(code, decoded);
    } else {
      decoded += text[at];
      continue;
    }
    at = end;
  }
  return decoded;
}

struct Tag {
  std::string name;
  std::string_view rest;
  bool closes = false;

  std::string Get(std::string_view attribute) const {
    // Positions found in lower are used in rest, so Lower must keep the length. The key counts
    // only at the start or after a space: "data-href=" is not taken for "href=".
    const std::string lower = Lower(rest), key = std::string(attribute) + "=";
    size_t at = lower.find(key);
    while (at != std::string::npos && at > 0 && !IsSpace(lower[at - 1])) at = lower.find(key, at + 1);
    if (at == std::string::npos) return {};
    std::string_view value = rest.substr(at + key.size());
    const bool isQuoted = value.starts_with('"') || value.starts_with('\'');
    // A quote that isn't closed takes the rest of the tag: find gives npos, and substr stops at
    // the end.
    return Decoded(isQuoted ? value.substr(1, value.find(value[0], 1) - 1)
                            : value.substr(0, value.find(' ')));
  }
};

class ArticleReader {
 public:
  std::vector<ArticlePiece> Read(std::string_view html) {
    while (!html.empty() && m_pieces.size() < kMostPieces) {
      const size_t start = std::min(html.find('<'), html.size());
      Write(Decoded(html.substr(0, start)));
      html.remove_prefix(start);
      // TakeTag returns at least 1, so each turn makes html shorter and the loop ends.
      if (!html.empty()) html.remove_prefix(TakeTag(html));
    }
    End(Kind::Text);
    return std::move(m_pieces);
  }

 private:
  static constexpr size_t kMostPieces = 500;

  // How long it was.
  size_t TakeTag(std::string_view html) {
    if (html.starts_with("<!--")) return EndOf(html, "-->");
    const size_t end = html.find('>');
    const bool isTag = end != std::string_view::npos && html.size() > 1 &&
                       (std::isalpha(uint8_t(html[1])) || html[1] == '/' || html[1] == '!');
    // A lone '<', as in "3 < 4", is text, and only that one letter is taken.
    if (!isTag) return Write("<"), 1;
    Tag tag;
    std::string_view inner = html.substr(1, end - 1);
    if (inner.starts_with('/')) tag.closes = true, inner.remove_prefix(1);
    const size_t nameEnd = std::min(inner.find_first_of(" \t\r\n/"), inner.size());
    tag.name = Lower(inner.substr(0, nameEnd));
    tag.rest = inner.substr(nameEnd);
    // What stands inside these two is not text of the article. Without their closing tag, all that
    // follows is skipped.
    if (!tag.closes && (tag.name == "script" || tag.name == "style"))
      return EndOf(html, "</" + tag.name + ">");
    Apply(tag);
    return end + 1;
  }

  static size_t EndOf(std::string_view html, const std::string& mark) {
    // Only the html side is lowered, so mark must be given in small letters.
    const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == b; };
    const auto at = std::search(html.begin(), html.end(), mark.begin(), mark.end(), isSame);
    return at == html.end() ? html.size() : size_t(at - html.begin()) + mark.size();
  }

  void Apply(const Tag& tag) {
    const std::string& name = tag.name;
    // Bold and italic are counters because tags nest: with strong inside b, the text after the
    // inner closing tag is still bold. One closing tag too many stops at 0.
    const int more = tag.closes ? -1 : 1;
    if (name == "b" || name == "strong") {
      m_bold = std::max(0, m_bold + more);
    } else if (name == "i" || name == "em") {
      m_italic = std::max(0, m_italic + more);
    } else if (name == "a") {
      m_link = tag.closes ? std::string() : HelpDesk::AddressOf(tag.Get("href"));
    } else if (name == "br") {
      m_text += '\n';
    } else if (name == "img") {
      End(m_kind);
      if (std::string address = HelpDesk::AddressOf(tag.Get("src")); !address.empty())
        m_pieces.push_back({Kind::Picture, std::move(address)});
    } else if (name.size() == 2 && name[0] == 'h' && name[1] >= '1' && name[1] <= '6') {
      End(tag.closes ? Kind::Text : Kind::Heading);
    } else if (name == "ul" || name == "ol") {
      End(Kind::Text);
      m_sign.clear();
      if (!tag.closes) m_lists.push_back(name == "ol" ? 1 : 0);
      if (tag.closes && !m_lists.empty()) m_lists.pop_back();
    } else if (name == "li") {
      End(tag.closes ? Kind::Text : Kind::Item);
      m_sign.clear();  // an item of a picture has none
      if (!tag.closes) BeginItem();
    } else if (name == "p" || name == "div" || name == "tr" || name == "table" || name == "blockquote") {
      // A paragraph inside an item stays an item. A second one there has no sign, since End has
      // given it to the first.
      End(m_kind == Kind::Item ? Kind::Item : Kind::Text);
    }
  }

  void BeginItem() {
    // Each open list keeps its own next number, so an outer list goes on counting after an inner
    // one. An item outside a list gets the dot.
    const bool isCounted = !m_lists.empty() && m_lists.back() > 0;
    m_sign = isCounted ? std::to_string(m_lists.back()++) + ". " : "• ";
  }

  // Spaces and line ends in a row are one space.
  void Write(std::string_view text) {
    std::string words;
    for (const char letter : text) {
      const bool isAfterSpace =
          words.empty() ? m_text.empty() || IsSpace(m_text.back()) : words.back() == ' ';
      if (!IsSpace(letter)) {
        words += letter;
      } else if (!isAfterSpace) {
        words += ' ';
      }
    }
    if (words.empty()) return;
    std::string shown = ShownAsWritten(words);
    // The tags are opened and closed within one call, so a piece doesn't end inside one even when
    // bold runs on over several paragraphs.
    if (m_italic > 0) shown = "<i>" + shown + "</i>";
    if (m_bold > 0) shown = "<b>" + shown + "</b>";
    if (!m_link.empty()) shown = "<link=\"" + m_link + "\"><color=#1C7FD6>" + shown + "</color></link>";
    m_text += shown;
  }

  void End(Kind next) {
    // Spaces alone make no piece, and m_sign then waits for the text that follows, as in an item
    // that begins with a paragraph.
    const bool isEmpty = std::ranges::all_of(m_text, IsSpace);
    if (!isEmpty) {
      while (IsSpace(m_text.back())) m_text.pop_back();
      m_pieces.push_back({m_kind, std::exchange(m_sign, {}) + m_text});
    }
    m_text.clear();
    m_kind = next;
  }

  std::vector<ArticlePiece> m_pieces;
  Kind m_kind = Kind::Text;
  std::string m_text, m_sign, m_link;
  int m_bold = 0, m_italic = 0;
  std::vector<int> m_lists;  // that are open: the next number, or 0
};

}  // namespace

std::vector<ArticlePiece> ReadArticle(std::string_view html) { return ArticleReader().Read(html); }

// A tag in between takes away what makes it one.
std::string ShownAsWritten(std::string_view text) {
  std::string shown;
  for (const char letter : text) {
    shown += letter;
    if (letter == '<') shown += "<i></i>";
  }
  return shown;
}

}  // namespace home
