/*
 * Replaces the mesh of a radially filled image with a band between two curves around its middle,
 * closed by a rounded head. HeadOf decides from the image whether there is a head and where;
 * ModifyMesh draws up to it, and OnLate moves headEffect along with it. Both work it out anew, so
 * no position is kept between them. Without a head, ModifyMesh leaves the mesh as it came.
 */
#include "ui/widgets/progress/ProgressTrackMesh.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace ui {
namespace {

using engine::Rect;
using engine::Vec2;

constexpr float kNearlyEmpty = 0.001f, kNearlyFull = 0.999f;  // beyond these the image's own picture is right
constexpr int kSteps = 180;                                   // of a whole turn
constexpr float kPi = std::numbers::pi_v<float>;

// Adds corners that show what the picture has there.
class TrackBuilder {
 public:
  // Uses the shown sprite without a test, so HeadOf must have found a head for this image first.
  TrackBuilder(engine::GraphicMesh& mesh, const engine::Image& image)
      : m_mesh(mesh),
        m_place(image.DrawingRect()),
        m_uv(image.ShownSprite()->FullUv()),
        m_color(image.color) {}

  int Add(Vec2 at, float alpha = 1) {
    // Corners outside the picture are moved to its border, so the texture is not read beyond the
    // sprite's part.
    at = {std::clamp(at.x, m_place.x, m_place.Right()), std::clamp(at.y, m_place.y, m_place.Top())};
    const Vec2 part{(at.x - m_place.x) / m_place.width, (at.y - m_place.y) / m_place.height};
    return m_mesh.AddVertex(at, m_uv.Min() + m_uv.Size() * part,
                            m_color.WithAlpha(m_color.a * alpha).Packed());
  }
  // Takes the near pair a, b and the far pair c, d, in the same order across the track; both
  // triangles share the diagonal from a to d.
  void AddBand(int a, int b, int c, int d) {
    m_mesh.AddTriangle(a, b, d);
    m_mesh.AddTriangle(a, d, c);
  }

 private:
  engine::GraphicMesh& m_mesh;
  Rect m_place, m_uv;
  engine::Color m_color;
};

float OriginTurn(engine::FillOrigin origin) {
  switch (origin) {
    case engine::FillOrigin::Top:
      return 0.25f;
    case engine::FillOrigin::Left:
      return 0.5f;
    case engine::FillOrigin::Bottom:
      return 0.75f;
    default:
      return 0;
  }
}

}  // namespace

ProgressTrackMesh::Section ProgressTrackMesh::SectionAt(const Rect& place, float turn) const {
  turn -= std::floor(turn);
  // Scaling by the size makes the loop an ellipse in a picture that isn't square: a share of 0.5
  // in 200 by 100 lies 100 out at the side and 50 at the top. The turn is wrapped first, so -0.25
  // reads the curves at 0.75.
  const Vec2 direction = Vec2{std::cos(2 * kPi * turn), std::sin(2 * kPi * turn)} * place.Size();
  return {place.Center() + direction * inner.Evaluate(turn),
          place.Center() + direction * outer.Evaluate(turn)};
}

std::optional<ProgressTrackMesh::Head> ProgressTrackMesh::HeadOf(const engine::Image* image) const {
  const bool isTrack = image && *image->type == engine::ImageType::Filled &&
                       *image->fillMethod == engine::FillMethod::Radial360 && image->ShownSprite();
  const float amount = isTrack ? *image->fillAmount : 0;
  if (amount < kNearlyEmpty || amount >= kNearlyFull || outer.KeyCount() == 0) return {};
  const Rect place = image->DrawingRect();
  const float direction = image->fillClockwise ? -1.0f : 1.0f;
  const Section section = SectionAt(place, OriginTurn(image->fillOrigin) + direction * amount);
  const Vec2 across = section.outer - section.inner, middle = section.inner + across / 2;
  // Where the two edges meet there is no direction across the track, and the division below would
  // be by zero.
  if (across.Length() <= 0) return {};
  const Vec2 side = across / across.Length();
  // No longer than the way that it has come or has left.
  const float around = 2 * kPi * (middle - place.Center()).Length();
  // With the middle of the track 50 from the center, the whole way is about 314; at an amount of
  // 0.02 the head reaches about 6.3 instead of the default 13.
  const float reach = std::min({capLength, amount * around, (1 - amount) * around});
  // A quarter turn of the outward side gives the counter-clockwise direction: at the right,
  // outward is (1, 0) and ahead is (0, 1). The sign turns it round for a clockwise fill.
  return Head{section, Vec2{-side.y, side.x} * direction, middle, reach};
}

void ProgressTrackMesh::ModifyMesh(engine::GraphicMesh& mesh) {
  const auto* image = GetNode().Get<engine::Image>();
  const auto head = HeadOf(image);
  if (!head) return;
  mesh.Clear();

  // The band, up to a straight end across the track.
  TrackBuilder builder(mesh, *image);
  const Rect place = image->DrawingRect();
  const float origin = OriginTurn(image->fillOrigin), direction = image->fillClockwise ? -1.0f : 1.0f;
  const float amount = image->fillAmount;
  const Section start = SectionAt(place, origin);
  int low = builder.Add(start.inner), high = builder.Add(start.outer);
  for (int i = 1, steps = int(std::ceil(amount * kSteps)); i <= steps; ++i) {
    // An amount of 0.26 takes 47 steps, the last cut short at the amount itself. So low and high
    // end on the very section that the head starts from.
    const Section next = SectionAt(place, origin + direction * std::min(amount, float(i) / kSteps));
    const int nextLow = builder.Add(next.inner), nextHigh = builder.Add(next.outer);
    builder.AddBand(low, high, nextLow, nextHigh);
    low = nextLow, high = nextHigh;
  }

  // The head: half an ellipse.
  const Vec2 across = head->section.outer - head->section.inner, side = across / across.Length();
  const int center = builder.Add(head->middle);
  // The rim starts at the band's last inner corner. The edge runs outside it with an alpha of 0,
  // which makes the rim fade out.
  int rim = low, edge = builder.Add(head->section.inner - side * edgeSoftness, 0);
  for (int i = 1; i <= capSegments; ++i) {
    const float angle = float(i) * kPi / float(capSegments);
    const Vec2 out = head->ahead * std::sin(angle) - side * std::cos(angle);
    // The angle leads from the inner corner at 0 over the tip at a quarter turn to the outer
    // corner at a half turn.
    const Vec2 at =
        head->middle + head->ahead * (head->reach * std::sin(angle)) - across * (std::cos(angle) / 2);
    const int nextRim = builder.Add(at), nextEdge = builder.Add(at + out * edgeSoftness, 0);
    mesh.AddTriangle(center, rim, nextRim);
    builder.AddBand(rim, edge, nextRim, nextEdge);
    rim = nextRim, edge = nextEdge;
  }
}

void ProgressTrackMesh::OnLate() {
  if (headEffect) ShowHead(HeadOf(GetNode().Get<engine::Image>()));
}

void ProgressTrackMesh::OnDisabled() {
  ShowHead({});
  MeshEffect::OnDisabled();
}

void ProgressTrackMesh::ShowHead(const std::optional<Head>& head) {
  // A node above this one is left alone, since switching it off would take this component along.
  if (!headEffect || GetNode().IsChildOf(*headEffect)) return;
  if (headEffect->IsActive() != head.has_value()) headEffect->SetActive(head.has_value());
  if (!head) return;
  const engine::Vec3 place = GetNode().ToWorld(head->middle + head->ahead * head->reach);
  // The rotation is renewed together with the position, so a head that stays in place costs
  // nothing more.
  if (headEffect->Position() == place) return;
  const engine::Vec3 ahead = GetNode().World().Direction(head->ahead);
  headEffect->SetPosition(place);
  headEffect->SetRotation(engine::Quat::Turn(std::atan2(ahead.y, ahead.x) * 180 / kPi));
}

}  // namespace ui
