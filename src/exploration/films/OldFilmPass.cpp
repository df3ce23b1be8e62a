/*
 * Filters the finished objects of a frame through the film material, but only for the camera on
 * the map controller's node.
 */
#include "exploration/films/OldFilmPass.h"

#include "engine/draw/Camera.h"
#include "exploration/land/MapCameraController.h"

namespace exploration {

OldFilmPass::OldFilmPass() { Add(Stage::AfterObjects, this); }

void OldFilmPass::Run(engine::CameraFrame& frame) {
  const auto* land = MapCameraController::Instance();
  if (land && &frame.camera.GetNode() == &land->GetNode()) frame.Filter(m_material);
}

}  // namespace exploration
