#pragma once
// A thing with depth, written as text (content/models/<name>.json): rounded boxes and turned profiles, as many as it
// takes. A barrel:
//
//   [ { "turned": [[0.18, -0.25], [0.235, -0.08], [0.235, 0.08], [0.18, 0.25]], "color": "#8FDC5A" },
//     { "box": [0.1, 0.1, 0.1], "round": 0.02, "at": [0, 0.3, 0], "turn": [0, 45, 0], "color": "#D9A860" } ]
//
// "paint" lays a part of the camera's sheet over the colour, counted in eighths of the sheet from its upper left corner:
//
//   { "box": [0.5, 0.5, 0.5], "paint": [0, 0, 2, 2] }    // on all its sides; "ends" for those at its left and right,
//                                                         // "lid" for its top and bottom
//
// A soft shade on the ground, as wide as its radius: { "shade": 1, "color": "#12381E" }. It lies over what stands there
// already, so the thing that shows it has to be see-through, if only a little.
//
// A profile goes from below upwards: how far from the middle, and how high. Its ends are closed. Metres.
#include <memory>
#include <string_view>

#include "engine/base/Box.h"
#include "engine/draw/Solids.h"

namespace engine {

class Model {
 public:
  static constexpr std::string_view Folder = "models/";
  // Throws JsonError.
  static std::shared_ptr<const Model> Decode(std::string_view name, std::string_view bytes);
  static constexpr bool IsDecodedOnPool = true;

  explicit Model(SolidMesh mesh);
  ~Model();
  Model(const Model&) = delete;
  const Box& Bounds() const { return m_bounds; }
  const SolidMesh& Mesh() const { return m_mesh; }
  uint32_t GpuShape() const;  // on the graphics chip, put there when it isn't yet

 private:
  SolidMesh m_mesh;
  Box m_bounds;
  mutable uint32_t m_shape = 0, m_session = 0;  // handles are worth nothing in the next window
};

}  // namespace engine
