/*
 * Rewrites the label's own markup into the engine's tags for display, leaving text itself as it
 * is, and reports taps on links. A link's name is the very words between its tags, and that is
 * what OnClickAreaAction receives.
 */
#include "ui/widgets/text/GUIText.h"

#include <regex>

#include "config/tables/IconTable.h"

namespace ui {

// The engine's own tags say the same.
std::string GUIText::ShownText() const {
  static const std::regex link("<Click>([\\s\\S]*?)</Click>");
  static const std::regex icon("<quad index=(\\d+) size=([\\d.]+)[^>]*/>");
  std::string shown = text;
  if (ClickSymbol) shown = std::regex_replace(shown, link, "<link=$1><color=#29B3F8>$1</color></link>");
  if (!TextureMixedSymbol) return shown;
  std::string withIcons;
  auto rest = shown.cbegin();
  for (std::sregex_iterator at(shown.cbegin(), shown.cend(), icon), end; at != end; ++at) {
    withIcons.append(rest, (*at)[0].first);
    // Moved on before the lookup, so an icon without a row in the table vanishes from the text
    // instead of showing its tag.
    rest = (*at)[0].second;
    const auto* row = config::GameTable::IconTableAsset.Lookup(std::atoi((*at)[1].str().c_str()));
    if (!row) continue;
    withIcons += engine::Format("<size={}><sprite name=\"{}\"></size>", (*at)[2].str(), row->IconName);
  }
  return withIcons.append(rest, shown.cend());
}

void GUIText::OnPointerClick(engine::PointerEvent& event) {
  const int link = LinkAt(event.position);
  if (link >= 0 && OnClickAreaAction) OnClickAreaAction(Block().Links()[size_t(link)].name, link);
}

}  // namespace ui
