#pragma once
// Who shows how a level of pins goes: the chest, the jar and the stove that fill, and the one who hopes for it.
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animation.h"
#include "minigames/pins/PullPinsGame.h"

namespace minigames {

// Moves at each thing that comes in, and once more when it is full.
class PullPinsCollector : public ProgressChangeReceiver {
 public:
  engine::Vec2 size{4, 3};                          // of the place that fills
  engine::Ref<engine::SpriteRenderer> back, front;  // as large as that, and some more
  engine::Ref<engine::SpriteRenderer> rises;        // as wide, and the higher the fuller it is
  engine::Ref<engine::Node> percent;                // below it
  engine::Ref<engine::Node> lock;                   // at the front's upper edge
  engine::Ref<engine::Animation> animator;
  std::string landClip, fullClip;
  int landAudio = 0;
  engine::Ref<engine::Node> burnParticle;  // seen from then on
  FIELDS(size, back, front, rises, percent, lock, animator, landClip, fullClip, landAudio, burnParticle)

  void OnCreated() override;
  void OnProgressChanged(float progress) override;

 private:
  void Rise(float progress);
  bool m_finished = false;
};

// How full it is, in words.
class ProgressText final : public ProgressChangeReceiver {
 public:
  void OnProgressChanged(float progress) override;
};

// The girl above. She looks at what falls, and cheers or hangs her head at the end.
class CharacterSpinePlayer final : public engine::Component {
 public:
  engine::Ref<engine::Node> head, eyes;
  FIELDS(head, eyes)

  void OnStarted() override;
  void OnFrame() override;

 private:
  void OnGameStateChanged(MiniGameState state);
  engine::Vec2 WhatMoves() const;  // in the world; the level's middle while all lies still

  engine::Vec3 m_eyes;   // where they are when she looks straight ahead
  engine::Vec2 m_looks;  // from her
};

}  // namespace minigames
