/*
 * Turns the camera's node and fields into a SolidPicture and draws it only when it differs from
 * the last one drawn. Look gathers the view, the sunlight and the running models; OnLate compares
 * the outcome and hands it to the graphics chip. Ray and ToViewport repeat the projection that
 * Look puts into its matrix, so a change to one of the three has to be made in all.
 */
#include "engine/solid/SolidCamera.h"

#include <algorithm>

#include "engine/draw/Gpu.h"
#include "engine/scene/Node.h"
#include "engine/solid/ModelRenderer.h"

namespace engine {
namespace {

// The axes of somebody who stands there and looks that way, with the head up.
struct Eye {
  Vec3 right, up, ahead, at;
  // Columns lie one after another. With perspective 1, w is the distance ahead, by which the chip
  // divides; with 0 it is 1 everywhere, so nothing shrinks with distance.
  Matrix Into(float width, float height, float perspective, float depth, float shift) const {
    const auto row = [&](Vec3 axis, float scale) {
      return std::array{axis.x * scale, axis.y * scale, axis.z * scale, -Dot(axis, at) * scale};
    };
    const auto x = row(right, width), y = row(up, height), z = row(ahead, depth), w = row(ahead, perspective);
    Matrix matrix;
    for (size_t column = 0; column < 4; ++column) {
      matrix[column * 4] = x[column];
      matrix[column * 4 + 1] = y[column];
      matrix[column * 4 + 2] = z[column] + (column == 3 ? shift : 0);
      matrix[column * 4 + 3] = w[column] + (column == 3 ? 1 - perspective : 0);
    }
    return matrix;
  }
};

// The direction must not be straight up or down: its cross product with the y axis would be zero
// and leave no right.
Eye LookingAlong(Vec3 ahead, Vec3 at) {
  const Vec3 right = Cross({0, 1, 0}, ahead).Normalized();
  return {right, Cross(ahead, right), ahead, at};
}

float Steepness(float degrees) { return std::tan(degrees * 0.00872664626f); }

}  // namespace

// The texture is higher than the viewport by the part above, which is taken off here: 800 by 1000
// with above 0.25 leaves 800 by 800, so 1.
float SolidCamera::Aspect() const {
  return target ? float(target->Width()) / float(target->Height()) * (1 + above) : 1;
}

// On a screen narrower than narrowest the height grows so that the width stays: at 0.45 instead of
// 0.5625 it is 1.25 times as high.
float SolidCamera::High() const {
  return Steepness(fieldOfView) * (target ? std::max(1.0f, narrowest / Aspect()) : 1);
}

SolidCamera::Line SolidCamera::Ray(Vec2 viewport) const {
  const float high = High();
  const Vec3 local{(viewport.x * 2 - 1) / zoom * high * Aspect(), (viewport.y * 2 / zoom - 1) * high, 1};
  return {GetNode().Position(), (GetNode().Rotation() * local).Normalized()};
}

// Undoes Ray. The distance is kept off zero for the division and loses its sign, so points behind
// the eye get a place too; callers have to look at z.
Vec3 SolidCamera::ToViewport(Vec3 world) const {
  const Vec3 local = GetNode().Rotation().Inverse() * (world - GetNode().Position());
  const float high = High() * std::max(std::abs(local.z), 1e-4f);
  return {local.x / (high * Aspect()) * zoom / 2 + 0.5f, (local.y / high + 1) * zoom / 2, local.z};
}

// Everything is told from the camera's place, so that numbers stay small however far out that lies.
SolidPicture SolidCamera::Look() {
  constexpr float kLargest = 1.5f;  // metres that a thing has around its middle
  const Vec3 eye = GetNode().Position();
  const Quat turn = GetNode().Rotation();
  const float high = High(), depth = farthest - nearest, rise = zoom / (1 + above);
  SolidPicture picture{.eye = {}, .sun = sun.Normalized(), .ink = ink, .inkWidth = inkWidth / high * rise};
  if (paint) picture.paint = paint->Picture()->GpuHandle(), picture.paintPlace = paint->FullUv();
  const Eye own{turn * Vec3(1, 0, 0), turn * Vec3(0, 1, 0), turn * Vec3(0, 0, 1), {}};
  picture.view = own.Into(zoom / (high * Aspect()), rise / high, 1, (farthest + nearest) / depth,
                          -2 * farthest * nearest / depth);
  // With above 0.25 and zoom 1, rise is 0.8: the viewport's top lands at 0.8 - 0.2 = 0.6 and its
  // bottom at -0.8 - 0.2 = -1.
  for (size_t column = 0; column < 4; ++column)  // the lower edge stays where it is
    picture.view[column * 4 + 1] += picture.view[column * 4 + 3] * (rise - 1);
  const float away = reach * 2.5f;  // of the sun, from where its shadows fall
  const Eye sunlit = LookingAlong(-picture.sun, own.ahead * focus + picture.sun * away);
  picture.light = sunlit.Into(1 / reach, 1 / reach, 0, 1 / away, -1);
  m_seesAnythingAbove = false;
  for (const ModelRenderer* each : ModelRenderer::All()) {
    if (!each->model || (each->color.a <= 0 && !each->hides)) continue;
    Affine place = each->GetNode().World();
    // Has to come before the eye is subtracted, since ToViewport takes a place in the world.
    m_seesAnythingAbove |= above > 0 && !each->hides && ToViewport(place.origin + Vec3(0, kLargest, 0)).y > 1;
    place.origin -= eye;
    picture.solids.push_back({each->model->GpuShape(), place, each->hides ? Color{0, 0, 0, 0} : each->color});
  }
  // Those that hide go first, then solid ones, then see-through ones, which lie over what is there
  // already. The stable sort keeps the order within each rank.
  const auto rank = [](const SolidPicture::Solid& solid) {
    return solid.color.a <= 0 ? 0 : solid.color.a >= 1 ? 1 : 2;
  };
  std::ranges::stable_sort(picture.solids, {}, rank);
  return picture;
}

void SolidCamera::OnLate() {
  if (!target || !Gpu::Session()) return;
  SolidPicture picture = Look();
  const bool isSame = m_session == Gpu::Session() && m_shownOn.lock() == target &&
                      m_width == target->Width() && m_height == target->Height() && picture == m_shown;
  if (isSame) return;
  // When drawing fails nothing is remembered, so the next frame tries again.
  if (!Gpu::Get().DrawSolids(target->GpuTarget(), target->Width(), target->Height(), picture)) return;
  m_shown = std::move(picture);
  m_session = Gpu::Session();
  m_shownOn = target;
  m_width = target->Width(), m_height = target->Height();
}

}  // namespace engine
