#pragma once
// What is said in a film, written under it while its time has come. One text fades out as the next one fades in.
//
//   uiview->Subtitles->Play(*uiview->VideoPlayer, {{.StartTime = 1, .EndTime = 3.5f, .Text = "Once upon a time"}});
#include <vector>

#include "engine/ui/VideoPlayer.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace ui {

struct SubtitleEntry {
  float StartTime = 0, EndTime = 0;  // seconds of the film
  std::string Text;                  // none: a gap
};

class SubtitlePlayer : public engine::Component {
 public:
  engine::Ref<SimpleTextMeshPro> slotA, slotB;
  float fadeTime = 0.25f;
  FIELDS(slotA, slotB, fadeTime)

  void Play(engine::VideoPlayer& player, std::vector<SubtitleEntry> entries);
  void Stop();
  void OnFrame() override;

 private:
  void SwitchTo(int index);
  void Fade(SimpleTextMeshPro& slot, float alpha, float delay);
  engine::Ref<engine::VideoPlayer> m_player;
  std::vector<SubtitleEntry> m_entries;
  int m_currentIndex = -1;
};

}  // namespace ui
