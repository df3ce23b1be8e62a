/*
 * Reveals a text by changing its mesh on each rebuild, not the text itself. Play starts a clock,
 * OnFrame advances it and marks the mesh dirty, and ModifyMesh hides or shows each letter by its
 * own start time. Subclasses supply the timing and the look of a letter in progress.
 */
#include "ui/effects/TextReveals.h"

#include <algorithm>
#include <utility>

#include "engine/base/Guard.h"
#include "engine/loop/Time.h"
#include "engine/ui/TextGraphic.h"

namespace ui {

void TextReveal::Play(std::function<void()> done, float delay) {
  m_done = std::move(done);
  m_isPlaying = true;
  m_time = -delay;
  m_letterCount = -1;  // until the text was settled
  SetDirty();
}

void TextReveal::Stop() {
  m_isPlaying = false;
  m_done = nullptr;
  SetDirty();
}

void TextReveal::Finish() {
  if (!m_isPlaying) return;
  // Taken out before Stop, which would clear it; the callback may then call Play again.
  const auto done = std::exchange(m_done, nullptr);
  Stop();
  if (done) engine::Guarded("text is there", done);
}

void TextReveal::OnFrame() {
  if (!m_isPlaying) return;
  // The clock stands still until ModifyMesh has counted the letters, so a late first mesh doesn't
  // eat into the reveal.
  if (m_letterCount >= 0) m_time += engine::Time::Delta();
  // With 11 letters, 0.02 s apart and 0.5 s long, the last begins at 0.2 s and the reveal ends at
  // 0.7 s.
  const float lastBegins = Interval() * float(std::max(m_letterCount - 1, 0));
  if (m_letterCount >= 0 && m_time >= lastBegins + LetterTime()) return Finish();
  SetDirty();
}

// The mesh holds letters from left to right; they come in as they are read.
std::vector<int> TextReveal::Turns() const {
  auto* text = GetNode().Get<engine::TextGraphic>();
  if (!text) return {};
  std::vector<int> turns(text->Block().Corners().size() / 4);
  int turn = 0;
  for (const engine::TextBlock::Character& character : text->Block().Characters()) {
    // Characters come in reading order and point to their corners in the mesh: one whose corners
    // start at 8 gives its turn to quad 2.
    for (int i = 0; i < character.cornerCount; i += 4) turns[size_t(character.corner + i) / 4] = turn++;
  }
  return turns;
}

void TextReveal::ModifyMesh(engine::GraphicMesh& mesh) {
  if (!m_isPlaying) return;
  const std::vector<int> turns = Turns();
  m_letterCount = int(turns.size());
  if (turns.empty()) return;
  ForEachLetter(mesh, [&](auto corners, int letter, engine::Vec2 middle) {
    // The remainder lets a mesh with more quads than the text block start over with the same
    // turns.
    const float since = m_time - Interval() * float(turns[size_t(letter) % turns.size()]);
    if (since <= 0) return FadeLetter(corners, 0);
    ShowLetter(corners, middle, LetterTime() > 0 ? std::min(since / LetterTime(), 1.0f) : 1);
  });
}

void CommonBubbleTextEffect::OnEnabled() {
  TextReveal::OnEnabled();
  if (autoPlayDelayTime >= 0) Play({}, autoPlayDelayTime);
}

void CommonBubbleTextEffect::ShowLetter(std::span<engine::Vertex, 4> corners, engine::Vec2 middle,
                                        float progress) const {
  ScaleLetter(corners, middle, textCurve.Evaluate(progress));
}

}  // namespace ui
