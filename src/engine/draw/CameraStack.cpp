/*
 * Keeps a list of requests to place overlay cameras and rebuilds the stacks of the base cameras
 * from it. AttachAfter refuses a request that would lead back to its own overlay, notes the
 * overlay's home and registers a Lease. That and the end of a Lease both run Settle, which takes
 * the lent overlays out and puts them in again by the newest request.
 */
#include "engine/draw/CameraStack.h"

#include <algorithm>
#include <map>
#include <vector>

namespace engine {

class CameraStack::Lease {
 public:
  Lease(Camera& overlay, Camera& after) : overlay(&overlay), after(&after) { s_all.push_back(this); }
  ~Lease() {
    // Before Settle, which would otherwise still count this request.
    std::erase(s_all, this);
    Settle();
  }
  const Ref<Camera> overlay, after;
  static inline std::vector<Lease*> s_all;  // the oldest first
};

namespace {

struct Lent {
  Ref<Camera> overlay, home;  // the camera in whose stack it belongs
};
std::vector<Lent> s_lent;

Camera* BaseOf(const Camera& camera) { return const_cast<Camera*>(camera.BaseCamera()); }

void TakeOut(const Camera* overlay) {
  for (Camera* base : Camera::All()) {
    std::erase_if(base->stack, [=](const Ref<Camera>& each) { return each.Get() == overlay; });
  }
}

}  // namespace

CameraStack::LeasePtr CameraStack::AttachAfter(Camera& overlay, Camera& after) {
  if (overlay.type != CameraType::Overlay || &overlay == &after) return nullptr;
  const Camera* followed = &after;
  // Walks along the newest leases; the bound ends the walk even when they lead round in a circle
  // that misses the overlay.
  for (size_t i = 0; i <= Lease::s_all.size(); ++i) {
    if (followed == &overlay) return nullptr;
    const auto next =
        std::ranges::find_if(Lease::s_all.rbegin(), Lease::s_all.rend(),
                             [=](const Lease* lease) { return lease->overlay.Get() == followed; });
    if (next == Lease::s_all.rend()) break;
    followed = (*next)->after.Get();
  }
  const auto isLent = [&](const Lent& each) { return each.overlay.Get() == &overlay; };
  // Noted at the first request alone: later the overlay sits in a borrowed stack, which would pass
  // for its home.
  if (std::ranges::none_of(s_lent, isLent)) s_lent.push_back({&overlay, BaseOf(overlay)});
  auto lease = std::make_shared<Lease>(overlay, after);
  Settle();
  return lease;
}

// From the requests alone, so that no order of coming and going leaves a trace.
void CameraStack::Settle() {
  std::map<const Camera*, const Lease*> newest;
  for (const Lease* lease : Lease::s_all) {
    if (lease->overlay && lease->after) newest[lease->overlay.Get()] = lease;
  }
  std::erase_if(s_lent, [&](const Lent& lent) {
    Camera* overlay = lent.overlay.Get();
    if (overlay) TakeOut(overlay);
    if (overlay && newest.count(overlay)) return false;
    if (overlay && lent.home) lent.home->stack.push_back(overlay);
    return true;
  });
  // Those that follow an overlay come after it.
  std::vector<const Lease*> waiting;
  for (const Lease* lease : Lease::s_all) {
    if (lease->overlay && newest[lease->overlay.Get()] == lease) waiting.push_back(lease);
  }
  // An overlay can be placed once the camera it follows has a base. One that follows another lent
  // overlay may have to wait a round until that one is in; a round that places nothing ends the
  // loop.
  for (bool isAnyPlaced = true; isAnyPlaced;) {
    isAnyPlaced = false;
    std::erase_if(waiting, [&](const Lease* lease) {
      Camera* base = BaseOf(*lease->after);
      if (base) base->stack.push_back(lease->overlay);
      isAnyPlaced |= base != nullptr;
      return base != nullptr;
    });
  }
}

}  // namespace engine
