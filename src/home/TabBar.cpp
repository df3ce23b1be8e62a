/*
 * Draws the bar of tabs for any point between two pages. Follow takes the strip's position, shares
 * the state of being chosen between the tab left and the tab reached, and lays all tabs side by
 * side through ShowTab. The other methods change the marks on a single tab and leave its place
 * alone.
 */
#include "home/TabBar.h"

#include <algorithm>
#include <cmath>

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"

namespace home {
namespace {

constexpr float kExpandRate = 1.4f;   // of the chosen one's width to the others'
constexpr float kHighlightMore = 40;  // by which the highlight is wider than the chosen one
constexpr float kRise = 74, kGrowth = 0.58f, kClockScale = 0.66f;
const engine::Color kGrey = engine::Color::Hex(0xA9BCE0, 0.62f);

}  // namespace

// Only stores the width: the tabs take it at the next Follow, which also divides by it and so
// needs it first.
void TabBar::SetWidth(float width) { m_width = width; }

void TabBar::ShowAvailable(EnTabTag tag, bool isAvailable) {
  const TabItemMono& tab = *BottomItems[size_t(tag)];
  tab.Picture->color = isAvailable ? engine::Color{} : kGrey;
}

void TabBar::ShowOpenLevel(EnTabTag tag, int level) {
  constexpr int kLevelText = 10131;
  const TabItemMono& tab = *BottomItems[size_t(tag)];
  tab.OpenLevel.SetActive(level > 0);
  tab.OpenLevel->SetString(engine::FormatText(config::GameTable::GetStr(kLevelText), level));
}

void TabBar::ShowSign(EnTabTag tag, const TabSign& sign) {
  const TabItemMono& tab = *BottomItems[size_t(tag)];
  const bool isGreen = sign.kind == TabSign::Kind::Green;
  tab.HighLight_obj.SetActive(sign.isHighlighted);
  tab.Clock.SetActive(sign.clock > 0);
  // The clock hides itself when its time is up, without another ShowSign.
  if (sign.clock > 0) tab.Clock->InitTime(sign.clock, [&tab] { tab.Clock.SetActive(false); });
  tab.RedPoint_obj.SetActive(sign.kind != TabSign::Kind::None);
  tab.RedPoint_obj->sprite =
      assets::AssetManager::LoadSprite(isGreen ? "ui_common_badge_green" : "ui_common_badge");
  // A sign without a number shows an exclamation mark.
  tab.RedPoint_txt->SetString(sign.count > 0 ? std::to_string(sign.count) : "!");
}

void TabBar::Follow(float position, EnTabTag from, EnTabTag to) {
  // The plain tabs and the wider one fill the bar exactly: at a width of 1080, plain is 1080 / 5.4
  // = 200 and the chosen one 280.
  const float plain = m_width / (float(kPageCount - 1) + kExpandRate), chosenWidth = plain * kExpandRate;
  const float way = float(to) - float(from);
  // Works in both directions, as the signs cancel out: from 3 to 1 at position 2 gives -1 / -2 =
  // 0.5. Without a way there is nothing to divide by, and the tab stays fully chosen.
  const float share = way == 0 ? 0 : engine::Clamp01((position - float(from)) / way);
  float left = 0;
  for (int i = 0; i < kPageCount; ++i) {
    // From 2 to 3 at 2.25, tab 2 is chosen by 0.75 and tab 3 by 0.25, which makes them 260 and 220
    // wide, so the sum stays 1080. Tabs passed in between remain plain.
    const float chosen = (i == int(from) ? 1 - share : 0) + (i == int(to) ? share : 0);
    const float width = engine::Lerp(plain, chosenWidth, std::min(chosen, 1.0f));
    ShowTab(*BottomItems[size_t(i)], left, width, std::min(chosen, 1.0f));
    left += width;
  }
  SelectBg_rect->SetWidth(chosenWidth + kHighlightMore);
  // Places count from the middle of the bar: position 2 gives 400 + 140 - 540 = 0.
  SelectBg_rect->SetAnchoredPosition(
      {position * plain + chosenWidth / 2 - m_width / 2, SelectBg_rect->GetAnchoredPosition().y});
}

void TabBar::ShowTab(const TabItemMono& tab, float left, float width, float chosen) {
  engine::RectTransform& rectangle = *engine::RectTransform::Of(*tab.Root());
  rectangle.SetWidth(width);
  rectangle.SetAnchoredPosition({left + width / 2 - m_width / 2, rectangle.GetAnchoredPosition().y});
  tab.RootRect->SetAnchoredPosition({0, kRise * chosen});
  tab.RootRect->GetNode().SetLocalScale(1 + kGrowth * chosen);
  if (tab.Clock) tab.Clock->SetClockRootScale(kClockScale * (1 - chosen));  // its page has one of its own
  // The name comes with the last part of the way.
  const float named = engine::Clamp01(chosen * 2 - 1);
  tab.Name.SetActive(named > 0);
  tab.Name->color = engine::Color{1, 1, 1, named};
  tab.OpenLevel->color = tab.Lock->color = engine::Color{1, 1, 1, 1 - named};  // they share a place
}

}  // namespace home
