#include "ui/effects/TextReveals.h"

#include <algorithm>
#include <utility>

#include "engine/base/Guard.h"
#include "engine/loop/Time.h"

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
  const auto done = std::exchange(m_done, nullptr);
  Stop();
  if (done) engine::Guarded("text is there", done);
}

void TextReveal::OnFrame() {
  if (!m_isPlaying) return;
  if (m_letterCount >= 0) m_time += engine::Time::Delta();
  const float lastBegins = Interval() * float(std::max(m_letterCount - 1, 0));
  if (m_letterCount >= 0 && m_time >= lastBegins + LetterTime()) return Finish();
  SetDirty();
}

void TextReveal::ModifyMesh(engine::GraphicMesh& mesh) {
  if (!m_isPlaying) return;
  m_letterCount = int(mesh.vertices.size() / 4);
  ForEachLetter(mesh, [this](auto corners, int letter, engine::Vec2 middle) {
    const float since = m_time - Interval() * float(letter);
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
