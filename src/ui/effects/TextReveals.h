#pragma once
// Let a text appear letter by letter.
//
//   "Text": { "text": "Great!" }, "CommonBubbleTextEffect": { "textCurve": [[0, 0], [0.6, 1.25], [1, 1]] }
//
//   label->GetNode().Get<CommonStoryTextEffect>()->PlayAni([this] { ShowNextBtn(); });
#include <functional>

#include "engine/motion/Curve.h"
#include "ui/effects/Letters.h"

namespace ui {

class TextReveal : public engine::MeshEffect {
 public:
  void Play(std::function<void()> done = {}, float delay = 0);  // from the start; the last call is answered
  void Finish();                                                // shows all at once, and calls back
  void Stop();                                                  // the same, without a word
  bool IsPlaying() const { return m_isPlaying; }

  void ModifyMesh(engine::GraphicMesh& mesh) override;
  void OnFrame() override;

 protected:
  virtual float LetterTime() const = 0;  // seconds that one takes
  virtual float Interval() const = 0;    // between the beginnings of two
  virtual void ShowLetter(std::span<engine::Vertex, 4> corners, engine::Vec2 middle,
                          float progress) const = 0;

 private:
  std::vector<int> Turns() const;  // of each letter in the mesh
  std::function<void()> m_done;
  bool m_isPlaying = false;
  float m_time = 0;  // since the first letter began
  int m_letterCount = 0;
};

// They pop in.
class CommonBubbleTextEffect : public TextReveal {
 public:
  float textTime = 0.5f, textInterval = 0.02f;
  engine::Curve textCurve{{0, 1}, {1, 1}};  // their size
  float autoPlayDelayTime = 0;              // once it is enabled; below 0: when it is told to
  FIELDS(textTime, textInterval, textCurve, autoPlayDelayTime)

  void PlayAnim(std::function<void()> done = {}) { Play(std::move(done)); }
  void OnEnabled() override;

 private:
  float LetterTime() const override { return textTime; }
  float Interval() const override { return textInterval; }
  void ShowLetter(std::span<engine::Vertex, 4> corners, engine::Vec2 middle, float progress) const override;
};

// They fade in, as a story is told.
class CommonStoryTextEffect : public TextReveal {
 public:
  float fadeTime = 0.17f, textInterval = 0.05f;
  FIELDS(fadeTime, textInterval)

  void PlayAni(std::function<void()> done = {}) {
    if (!IsPlaying()) Play(std::move(done));
  }
  void StopAni() { Stop(); }
  void FinishAni() { Finish(); }

 private:
  float LetterTime() const override { return fadeTime; }
  float Interval() const override { return textInterval; }
  void ShowLetter(std::span<engine::Vertex, 4> corners, engine::Vec2, float progress) const override {
    FadeLetter(corners, progress);
  }
};

}  // namespace ui
