/*
 * Lets several clips move one node without losing where it stands. In a step the clips call Add,
 * which gathers offsets and factors, and then Show lays the sum over the node's resting values and
 * empties it for the next step. Restore shows no change at all and so brings the resting values
 * back. Each value remembers what was shown last, to notice when somebody else has set it.
 */
#include "engine/motion/Pose.h"

#include <cmath>

#include "engine/motion/AnimationClip.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Row.h"

namespace engine {
namespace {

// Shared by all poses, not kept for each.
float s_share = 1;

// Layout and the like give back what was set with a last digit changed; that is no movement.
bool Differs(float a, float b) { return std::abs(a - b) > 1e-4f * (1 + std::abs(b)); }
bool Differs(Vec3 a, Vec3 b) { return Differs(a.x, b.x) || Differs(a.y, b.y) || Differs(a.z, b.z); }
bool Differs(const Quat& a, const Quat& b) {
  return Differs(a.x, b.x) || Differs(a.y, b.y) || Differs(a.z, b.z) || Differs(a.w, b.w);
}

// What has changed sides comes in from the other one, too.
float Sideways(const Node& node, float way) {
  const Node* parent = node.Parent();
  return parent && parent->Get<Row>() ? Row::Onwards(way) : way;
}

}  // namespace

Pose::Share::Share(float of) { s_share = of; }
// Goes back to 1, not to the share before, so one Share must end before another begins.
Pose::Share::~Share() { s_share = 1; }

void Pose::OnAttached() {
  m_anchored = GetNode().Get<Anchored>();
  // On the interface one unit of a clip is 100 of the node: a curve value of 0.5 moves it by 50.
  if (m_anchored) m_unit = 100;
}

void Pose::Add(const ClipPart& part, float time) {
  if (part.x.KeyCount() > 0 || part.y.KeyCount() > 0) {
    m_moves = true;
    m_by += Vec3(Sideways(GetNode(), part.x.Evaluate(time)), part.y.Evaluate(time)) * m_unit * s_share;
  }
  if (part.angle.KeyCount() > 0) m_turns = true, m_angleBy += part.angle.Evaluate(time) * s_share;
  // Only the distance from 1 is shared out: a factor of 1.5 at share 0.5 becomes 1.25. A curve
  // without keys changes nothing.
  auto factor = [time](const Curve& curve) {
    return curve.KeyCount() > 0 ? 1 + (curve.Evaluate(time) - 1) * s_share : 1;
  };
  if (part.scale.KeyCount() > 0 || part.scaleX.KeyCount() > 0 || part.scaleY.KeyCount() > 0) {
    m_scales = true;
    float both = factor(part.scale);
    m_scaleBy = m_scaleBy * Vec3(both * factor(part.scaleX), both * factor(part.scaleY), both);
  }
  if (part.alpha.KeyCount() > 0) m_fades = true, m_alphaBy *= Clamp01(factor(part.alpha));
  // Being active can't be halved, so the clip with more than half the share decides. It takes
  // effect at once, without waiting for Show.
  if (part.active.KeyCount() > 0 && s_share > 0.5f) GetNode().SetActive(part.active.Evaluate(time) > 0.5f);
}

void Pose::Show() {
  // What no clip has touched in this step is left as it was last shown, until Restore.
  if (m_moves) ShowPosition(m_by);
  if (m_turns) ShowAngle(m_angleBy);
  if (m_scales) ShowScale(m_scaleBy);
  if (m_fades) ShowAlpha(m_alphaBy);
  m_fadedLast = m_fades;
  m_moves = m_turns = m_scales = m_fades = false;
  m_by = {}, m_scaleBy = {1, 1, 1};
  m_angleBy = 0, m_alphaBy = 1;
}

void Pose::Restore() {
  // Goes through the same methods as showing, so that a value somebody else has set meanwhile
  // becomes the resting one and stays.
  if (m_position.moved) ShowPosition({});
  if (m_angle.moved) ShowAngle(0);
  if (m_scale.moved) ShowScale({1, 1, 1});
  if (m_groupAlpha.moved || !m_pictures.empty()) ShowAlpha(1);
  // Has to come last, since the calls above mark the values as moved again.
  m_position.moved = m_angle.moved = m_scale.moved = m_groupAlpha.moved = m_fadedLast = false;
  m_pictures.clear();
}

Vec3 Pose::Place() const {
  const Vec3 place = GetNode().LocalPosition();
  return m_anchored ? Vec3(m_anchored->GetAnchoredPosition(), place.z) : place;
}

void Pose::SetPlace(Vec3 place) {
  if (m_anchored) {
    m_anchored->SetAnchoredPosition(place.XY());
  } else {
    GetNode().SetLocalPosition(place);
  }
}

void Pose::ShowPosition(Vec3 by) {
  Vec3 now = Place();
  // With rest 10 and an offset of 5, 15 is shown. If somebody then sets 40, that is the new rest
  // and the next step shows 45; without this test the node would jump back to 15.
  if (!m_position.moved || Differs(now, m_position.shown)) m_position.rest = now;
  SetPlace(m_position.rest + by);
  // Reads back what the node really holds, since the next step compares with that.
  m_position.shown = Place();
  m_position.moved = true;
}

void Pose::ShowAngle(float degrees) {
  const Quat& now = GetNode().LocalRotation();
  if (!m_angle.moved || Differs(now, m_angle.shown)) m_angle.rest = now;
  m_angle.shown = degrees == 0 ? m_angle.rest : m_angle.rest * Quat::Turn(degrees);
  GetNode().SetLocalRotation(m_angle.shown);
  m_angle.moved = true;
}

void Pose::ShowScale(Vec3 by) {
  Vec3 now = GetNode().LocalScale();
  if (!m_scale.moved || Differs(now, m_scale.shown)) m_scale.rest = now;
  m_scale.shown = m_scale.rest * by;
  GetNode().SetLocalScale(m_scale.shown);
  m_scale.moved = true;
}

void Pose::ShowAlpha(float by) {
  if (!m_fadedLast) FindPictures();
  auto show = [by](Kept<float>& kept, float now) {
    if (!kept.moved || Differs(now, kept.shown)) kept.rest = now;
    kept.moved = true;
    return kept.shown = kept.rest * by;
  };
  if (m_groupAlive) {
    m_group->SetAlpha(show(m_groupAlpha, m_group->GetAlpha()));
    return;
  }
  for (Picture& picture : m_pictures) {
    // The tint is a plain pointer, so whether its component still lives is asked before it is
    // used.
    if (!picture.alive) continue;
    Color now = picture.tint->GetColor();
    picture.tint->SetColor(now.WithAlpha(show(picture.alpha, now.a)));
  }
}

void Pose::FindPictures() {
  m_group = GetNode().Get<Fadable>();
  if (!m_group && m_anchored) m_group = GetNode().Add<CanvasGroup>();
  m_groupAlive = dynamic_cast<Component*>(m_group);
  if (m_group) return;
  std::vector<Picture> found;
  for (Tintable* tint : GetNode().AllInChildren<Tintable>(true)) {
    auto* component = dynamic_cast<Component*>(tint);
    Picture picture{component, tint, {}};
    for (const Picture& known : m_pictures) {
      // Keeps the resting alpha of pictures already known. Without it a picture shown half faded
      // would take that as its rest and grow fainter with each search.
      if (known.tint == tint && known.alive) picture = known;
    }
    found.push_back(picture);
  }
  m_pictures = std::move(found);
}

}  // namespace engine
