/*
 * Types several labels in parallel by raising one count of visible characters with elapsed time,
 * while a looping sound plays. InitStartPlay resets the run and OnFrame advances it. The natural
 * end and a skip both pass through SetTypeWriteToEnd, which stops the sound and calls back.
 */
#include "ui/effects/GUITextShowEffect.h"

#include <algorithm>
#include <utility>

#include "app/device/AudiosManager.h"
#include "engine/base/Guard.h"
#include "engine/loop/Time.h"

namespace ui {

void GUITextShowEffect::InitStartPlay(std::function<void()> endAction, int typeAudioID) {
  StopSound();
  m_endAction = std::move(endAction);
  m_typeAudioID = typeAudioID;
  m_isPlaying = true;
  m_time = 0;
  Show(0);
  if (typeAudioID > 0 && LetterCount() > 0) app::AudiosManager::Instance().PlayLoopSoundLimit(typeAudioID);
}

void GUITextShowEffect::SetTypeWriteToEnd() {
  // Clearing the flag first makes a second call do nothing and lets the callback start a new run.
  if (!std::exchange(m_isPlaying, false)) return;
  StopSound();
  Show(1 << 30);
  const auto end = std::exchange(m_endAction, nullptr);
  if (end) engine::Guarded("text is there", end);
}

void GUITextShowEffect::OnFrame() {
  if (!m_isPlaying) return;
  m_time += engine::Time::Delta();
  const int letters = m_textShowInterval > 0 ? int(m_time / m_textShowInterval) : 1 << 30;
  // The end comes one interval after the last letter: 4 letters at 0.25 s are out at 1.0 s, and
  // the callback follows at 1.25 s.
  if (letters > LetterCount()) return SetTypeWriteToEnd();
  Show(letters);
}

int GUITextShowEffect::LetterCount() const {
  size_t count = 0;
  for (const auto& text : m_textPro) {
    if (text) count = std::max(count, text->Block().Characters().size());
  }
  return int(count);
}

void GUITextShowEffect::Show(int letters) {
  for (const auto& text : m_textPro) {
    if (text) text->visibleCharacters = letters;
  }
}

void GUITextShowEffect::StopSound() {
  if (const int id = std::exchange(m_typeAudioID, 0)) app::AudiosManager::Instance().StopLoopSound(id);
}

}  // namespace ui
