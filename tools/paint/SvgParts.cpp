/*
 * Cuts an SVG into parts once, then puts together smaller SVGs that hold one id and whatever it
 * refers to. A part is an element directly below the root or below a defs there, with all it
 * contains. The constructor finds the parts by following open and closed tags, and With picks
 * among them. Parts are views into m_svg, so that text must not change.
 */
#include "paint/SvgParts.h"

#include <algorithm>

namespace pack {
namespace {

std::string_view NameOf(std::string_view tag) { return tag.substr(1, tag.find_first_of(" \t\r\n/>", 1) - 1); }

}  // namespace

std::vector<std::string> Between(std::string_view text, std::string_view start, char end) {
  std::vector<std::string> found;
  for (size_t at = 0; (at = text.find(start, at)) != std::string_view::npos;) {
    at += start.size();
    // Without an end the piece runs to the end of the text.
    found.emplace_back(text.substr(at, text.find(end, at) - at));
  }
  return found;
}

SvgParts::SvgParts(std::string svg) : m_svg(std::move(svg)) {
  const std::string_view text = m_svg;
  std::vector<std::string_view> open;  // the elements around this place
  size_t partStart = 0, partDepth = 0;  // 0: between parts
  for (size_t at = 0; (at = text.find('<', at)) != std::string_view::npos;) {
    const size_t start = at;
    const std::string_view rest = text.substr(at), close = rest.starts_with("<!--") ? "-->" : ">";
    // A comment ends at its own mark, as it may hold a ">". A tag that is never closed takes the
    // rest of the text, which ends the loop.
    at = std::min(text.find(close, at), text.size() - close.size()) + close.size();
    const std::string_view tag = text.substr(start, at - start);
    if (tag.starts_with("<!") || tag.starts_with("<?")) continue;
    const bool isDefined = open.size() > 1 && open[1] == "defs";
    if (tag.starts_with("</")) {
      if (!open.empty()) open.pop_back();
      // A part at depth 2 is done once its closing tag leaves one element open; closing a child
      // leaves two and goes on.
      if (partDepth == 0 || open.size() >= partDepth) continue;
      AddPart(text.substr(partStart, at - partStart), isDefined);
      partDepth = 0;
      continue;
    }
    const std::string_view name = NameOf(tag);
    if (open.empty()) m_head = text.substr(0, at);
    // Leaving out defs makes each of its children a part, to be picked singly.
    const bool isPart = partDepth == 0 && !open.empty() && name != "defs";
    if (tag.ends_with("/>")) {
      if (isPart) AddPart(tag, isDefined);
      continue;
    }
    open.push_back(name);
    if (isPart) partStart = start, partDepth = open.size();
  }
}

void SvgParts::AddPart(std::string_view text, bool isDefined) {
  // The space keeps out attributes such as data-id, while href without one also finds xlink:href.
  Part part{text, isDefined, NameOf(text) == "style", Between(text, " id=\"", '"'), Between(text, "href=\"#", '"')};
  for (std::string& used : Between(text, "url(#", ')')) part.uses.push_back(std::move(used));
  m_parts.push_back(std::move(part));
}

std::string SvgParts::With(const std::string& id) const {
  std::vector<bool> isNeeded(m_parts.size());
  std::set<std::string> asked{id};
  std::vector<std::string> open{id};
  auto need = [&](size_t i) {
    if (isNeeded[i]) return;
    isNeeded[i] = true;
    for (const std::string& used : m_parts[i].uses) {
      // Each id is queued once, so parts that refer to each other can't loop forever.
      if (asked.insert(used).second) open.push_back(used);
    }
  };
  for (size_t i = 0; i < m_parts.size(); ++i) {
    // Styles are always kept, since they apply without being referred to by id.
    if (m_parts[i].isStyle) need(i);
  }
  while (!open.empty()) {
    const std::string wanted = open.back();
    open.pop_back();
    for (size_t i = 0; i < m_parts.size(); ++i) {
      if (std::find(m_parts[i].ids.begin(), m_parts[i].ids.end(), wanted) != m_parts[i].ids.end()) need(i);
    }
  }
  std::string result(m_head);
  // Goes in the order of the source, because later elements are painted over earlier ones. An
  // unknown id leaves just the head and the styles.
  for (size_t i = 0; i < m_parts.size(); ++i) {
    if (!isNeeded[i]) continue;
    const Part& part = m_parts[i];
    (part.isDefined ? (result += "<defs>").append(part.text) += "</defs>" : result.append(part.text)) += '\n';
  }
  return result += "</svg>\n";
}

}  // namespace pack
