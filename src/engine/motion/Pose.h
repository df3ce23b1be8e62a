#pragma once
// Keeps apart where a node stands and what clips add to that, so that any clip fits anywhere, and whoever
// moves the node meanwhile is heeded. Put on a node by the first clip that moves it.
#include <vector>

#include "engine/scene/Animatable.h"
#include "engine/scene/Node.h"

namespace engine {

struct ClipPart;

class Pose final : public Component {
 public:
  void Add(const ClipPart& part, float time);  // to what the next Show shows
  void Show();
  void Restore();  // as it stands without clips

  // What is added while one exists counts for less than all: of two clips, one passing into the other.
  class Share {
   public:
    explicit Share(float of);
    ~Share();
  };

  void OnAttached() override;

 private:
  // A value of the node: as it stands, and as shown last. One that somebody else has changed since then
  // stands anew.
  template <class T>
  struct Kept {
    T rest{}, shown{};
    bool moved = false;  // by a clip, and not put back
  };
  struct Picture {
    Ref<Component> alive;
    Tintable* tint;
    Kept<float> alpha;
  };
  Vec3 Place() const;  // from its anchors on the interface, so that a parent's new size is no movement
  void SetPlace(Vec3 place);
  void ShowPosition(Vec3 by);
  void ShowAngle(float degrees);
  void ShowScale(Vec3 by);
  void ShowAlpha(float by);
  void FindPictures();

  // What the clips of this step add.
  bool m_moves = false, m_turns = false, m_scales = false, m_fades = false;
  Vec3 m_by, m_scaleBy{1, 1, 1};
  float m_angleBy = 0, m_alphaBy = 1;

  Kept<Vec3> m_position, m_scale;
  Kept<Quat> m_angle;
  float m_unit = 1;                // of clips, in those of the node
  Anchored* m_anchored = nullptr;  // null in the world

  // On the interface the node's group fades, in the world all that it and the nodes below show.
  Fadable* m_group = nullptr;
  Ref<Component> m_groupAlive;
  Kept<float> m_groupAlpha;
  std::vector<Picture> m_pictures;
  bool m_fadedLast = false;  // in the last Show; otherwise there may be other pictures by now
};

}  // namespace engine
