#pragma once
// While one lives, the land looks like an old film: brown, scratched and unsteady.
#include "engine/draw/CameraPass.h"
#include "engine/draw/Material.h"

namespace exploration {

class OldFilmPass : public engine::CameraPass {
 public:
  OldFilmPass();
  void Run(engine::CameraFrame& frame) override;

 private:
  engine::Material m_material{"FogOldFilm"};
};

}  // namespace exploration
