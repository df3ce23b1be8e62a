#pragma once
// How one blocker looks: a picture, the clips it plays, and where in the drawing order it lies. Its node is
// moved by the rules; clips only move the picture on it. The board's view lends it to the blocker.
#include <string>
#include <string_view>

#include "assets/ResourcePool.h"
#include "engine/base/Math.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animation.h"

namespace board {

class BlockerMono final : public assets::AssetBehaviour {
 public:
  engine::Ref<engine::SpriteRenderer> Icon;  // a template may name its own; else one is made
  engine::Ref<engine::Animation> Animator;
  FIELDS(Icon, Animator)

  void Reset();      // as if new
  void EndPushes();  // what a blast or a swap does with its node; it has its own size then

  void ShowIcon(int iconId);
  void SetIconScale(float scale);
  void ChangeSortLayer(std::string_view layer);  // a layer of masks shows it only inside the board
  void ChangeSortLayerOrder(int order);

  // Clips play on the picture, or on the part of that name: each part has its own. Without such a clip or
  // part nothing is shown, and the answer is 0.
  float Play(std::string_view clip, std::string_view part = {});     // its length
  void PlayLoop(std::string_view clip, std::string_view part = {});  // until another is played
  void GoOn();  // with the picture's last loop, once the clip that plays now has ended
  void ShowLastPose(std::string_view clip, std::string_view part = {});  // and stays there
  void PlayQueued(std::string_view clip);
  void StopClips();

  // For templates of several pictures, by the names of their nodes; what a template lacks is left out. With a
  // SortingGroup at its root all of them keep together.
  void ShowPart(std::string_view name, bool isShown);
  void SetPartIcon(std::string_view name, int iconId);
  void SetPartText(std::string_view name, std::string text);
  void MovePart(std::string_view name, engine::Vec3 to, float seconds = 0);
  void TurnPart(std::string_view name, float degrees);
  void StretchPart(std::string_view name, engine::Vec2 size, float seconds = 0);  // drawn sliced or tiled
  engine::Vec3 PartPosition(std::string_view name) const;                         // in the world

  // Copies as it looks now, beside it; whoever asks for one destroys it. Those that fly to the panel lie over
  // everything: the whole figure, with a clip as it gets up and another on its way, or a part alone.
  engine::Node* Copy() const;
  engine::Node* CopyToFly(std::string_view start, std::string_view flying) const;
  engine::Node* CopyPartToFly(std::string_view name) const;

  const engine::Asset<engine::Sprite>& Picture() const { return Icon->sprite; }

 private:
  void EnsureParts();
  engine::Animation* Player(std::string_view part) const;
  float Play(std::string_view clip, std::string_view part, engine::ClipWrap wrap, bool fromItsEnd);
  std::string m_loop;
};

}  // namespace board
