#pragma once
// Brings the pointers to the interface, once for each drawn frame, and tells what lies under a point. The
// rules of a level don't listen here: they ask GameInput in their fixed step.
#include <functional>
#include <vector>

#include "engine/ui/PointerEvents.h"

namespace engine {

class EventSystem {
 public:
  static void Deliver();       // Loop::Parts().pointers: what came in since the last drawn frame
  static bool IsDelivering();  // what runs now answers the player's finger, or another key of his
  static void DeliverKey(const std::function<void()>& answer);

  // All that can be touched there, topmost first. Pixels from the lower left corner.
  static std::vector<PointerHit> HitsAt(Vec2 screen);
  static bool IsOverInterface(Vec2 screen);

  // As many as these are on a page 1080 pixels wide: how far a finger may tremble, or miss.
  static float PixelsHere(float pixels);

  // Ends every press and drag as cancelled: releases are told, clicks are not. A finger that stays down is
  // ignored until it is lifted.
  static void CancelAll();
  static bool IsCancelling();  // while those releases are told

  // For OnBeginDrag: from now on this node has the drag, from its beginning to its end. A list that is dragged
  // sideways gives it to the pager around it.
  static void HandDragOn(PointerEvent& event, Node& to);

  // What hears of typed letters and keys: an input field.
  static Node* Selected();
  static void Select(Node* node);

  // Hands an event to the running components of this node that hear of such; false when there are none.
  //   SendTo<DragHandler>(outer, "OnDrag", [&](DragHandler& handler) { handler.OnDrag(event); });
  template <class Handler, class Call>
  static bool SendTo(Node* node, const char* what, Call call) {
    bool heard = false;
    std::vector<Ref<Component>> components(node->AllComponents().begin(), node->AllComponents().end());
    for (const auto& component : components) {
      if (!component || !component->IsRunning()) continue;
      if (auto* handler = dynamic_cast<Handler*>(component.Get())) {
        heard = true;
        Guarded(what, [&] { call(*handler); });
      }
    }
    return heard;
  }

  static void Reset();  // forgets all pointers; for tests
};

}  // namespace engine
