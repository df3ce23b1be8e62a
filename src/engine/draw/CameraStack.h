#pragma once
// The game doesn't use this yet.
// Lends overlay cameras a place above other cameras for a while, without one user disturbing another. Of
// several requests for the same camera the newest counts; when the last has gone, it is back where it was.
//
//   m_lease = CameraStack::AttachAfter(*fightCamera, *mainCamera);   // above it, and all that is there
//   m_lease = {};                                                    // back again
#include <memory>

#include "engine/draw/Camera.h"

namespace engine {

class CameraStack {
 public:
  class Lease;
  using LeasePtr = std::shared_ptr<Lease>;

  // `after` may be an overlay: then the camera follows it wherever that goes. Null when that can't be: one
  // camera is no overlay, or they would follow each other.
  static LeasePtr AttachAfter(Camera& overlay, Camera& after);

 private:
  static void Settle();
};

}  // namespace engine
