/*
 * Shows the subtitle that belongs to the player's present second. OnFrame looks up the entry and
 * calls SwitchTo only when it changes; two labels take turns, so one fades out while the other
 * fades in.
 */
#include "ui/widgets/film/SubtitlePlayer.h"

#include "engine/motion/Tween.h"

namespace ui {

// What was fading stays as it is.
static void SetAlpha(SimpleTextMeshPro& slot, float alpha) {
  engine::KillTweens(&slot.GetNode());
  engine::Color color = slot.GetColor();
  color.a = alpha;
  slot.SetColor(color);
}

void SubtitlePlayer::Play(engine::VideoPlayer& player, std::vector<SubtitleEntry> entries) {
  // Has to come first, since it clears the player and entries set below.
  Stop();
  m_player = &player;
  m_entries = std::move(entries);
}

void SubtitlePlayer::Stop() {
  m_player = nullptr;
  m_entries.clear();
  m_currentIndex = -1;
  for (SimpleTextMeshPro* slot : {slotA.Get(), slotB.Get()}) {
    if (slot) SetAlpha(*slot, 0);
  }
}

void SubtitlePlayer::OnFrame() {
  if (!m_player || !slotA || !slotB) return;
  const auto now = float(m_player->Seconds());
  // The end is exclusive: with entries 1 to 3 and 3 to 5, second 3 shows the latter. Where entries
  // overlap, the first in the list wins.
  const auto at = std::ranges::find_if(
      m_entries, [now](const SubtitleEntry& each) { return now >= each.StartTime && now < each.EndTime; });
  const int index = at == m_entries.end() ? -1 : int(at - m_entries.begin());
  if (index != std::exchange(m_currentIndex, index)) SwitchTo(index);
}

// The slot that was seen last lies in slotA.
void SubtitlePlayer::SwitchTo(int index) {
  Fade(*slotA, 0, 0);
  if (index < 0 || m_entries[size_t(index)].Text.empty()) return;
  // The old text goes on fading in slotB.
  std::swap(slotA, slotB);
  slotA->SetString(m_entries[size_t(index)].Text);
  SetAlpha(*slotA, 0);
  // With a fadeTime of 0.3 the new text waits 0.1.
  Fade(*slotA, 1, fadeTime / 3);
}

void SubtitlePlayer::Fade(SimpleTextMeshPro& slot, float alpha, float delay) {
  engine::KillTweens(&slot.GetNode());
  engine::TweenFade(&slot.GetNode(), alpha, fadeTime)
      .SetDelay(delay)
      .SetEase(alpha > 0 ? engine::Ease::InSine : engine::Ease::OutSine);
}

}  // namespace ui
