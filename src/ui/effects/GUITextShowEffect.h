#pragma once
// The game doesn't use this yet.
// Types labels out together, letter by letter, with the sound of typing: for what somebody says in a story.
//
//   uiview->Typing->InitStartPlay([this] { ShowNextBtn(); }, kTypingAudio);
//   uiview->Typing->SetTypeWriteToEnd();      // the player can't wait
#include <functional>
#include <vector>

#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {

class GUITextShowEffect : public engine::Component {
 public:
  std::vector<engine::Ref<SimpleTextMeshPro>> m_textPro;
  float m_textShowInterval = 0.25f;  // seconds between two letters
  FIELDS(m_textPro, m_textShowInterval)

  void InitStartPlay(std::function<void()> endAction, int typeAudioID = 0);  // 0: without a sound
  void SetTypeWriteToEnd();  // shows all at once, and calls back
  bool IsPlaying() const { return m_isPlaying; }

  void OnFrame() override;
  void OnDisabled() override { StopSound(); }

 private:
  int LetterCount() const;
  void Show(int letters);
  void StopSound();

  std::function<void()> m_endAction;
  int m_typeAudioID = 0;
  bool m_isPlaying = false;
  float m_time = 0;
};

}  // namespace ui
