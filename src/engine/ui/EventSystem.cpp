#include "engine/ui/EventSystem.h"

#include <algorithm>
#include <map>

#include "engine/draw/Camera.h"
#include "engine/input/GameInput.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace engine {
namespace {

constexpr float kDragThreshold = 15;      // pixels on a page 1080 wide; less is a finger that trembles
constexpr double kDoubleClickTime = 0.3;  // seconds between two clicks that belong together

struct Pointer {
  PointerEvent event;
  Ref<Node> clicked;               // what would hear of a click
  std::vector<Ref<Node>> entered;  // the topmost graphic's node and those above it
  bool isDown = false;
  bool isIgnored = false;  // cancelled, and still down
  double clickTime = -1;
};

struct Click {
  Ref<Node> on;
  Vec2 position;
  double time = -1;  // Time::Scaled: tests and headless games run faster than Time::Real
};

std::map<int, Pointer> s_pointers;
Click s_lastClick;  // of any finger
Ref<Node> s_selected;
bool s_cancelling = false, s_delivering = false;

// ---------------------------------------------------------------- hits

struct Finder {
  const Canvas& canvas;
  Vec2 point;                     // in the world
  std::vector<PointerHit>& hits;  // from the back to the front

  void Search(Node& node, CanvasGroup::State state) {
    if (RectTransform* rectangle = RectTransform::Of(node)) {
      const RectTransform::Roles& parts = rectangle->Parts();
      if (parts.canvas && parts.canvas != &canvas && parts.canvas->IsDrawnAlone()) return;
      if (parts.group) state = state.Below(*parts.group);
      if (state.alpha <= 0) return;
      const bool asked = parts.graphic && parts.graphic->raycastTarget && state.blocksRaycasts;
      if (asked || parts.mask) {
        const std::optional<Vec2> local = rectangle->ToLocal(point);
        const bool inside = local && rectangle->LocalRect().Contains(*local);
        if (asked && inside) {
          Guarded("IsHit", [&] {
            if (parts.graphic->IsHit(*local)) hits.push_back({&node, parts.graphic});
          });
        }
        if (parts.mask && !inside) return;
      }
    }
    if (node.Children().empty()) return;
    const Affine& world = node.World();
    for (Node* child : node.Children()) {
      if (!child->IsActive()) continue;
      RectTransform* below = RectTransform::Of(*child);
      if (!below || WorldBounds(world, below->ContentBounds()).Contains(point)) Search(*child, state);
    }
  }
};

// ---------------------------------------------------------------- one pointer

template <class Handler>
Node* FindHandler(Node* from) {
  for (Node* node = from; node; node = node->Parent()) {
    for (Component* component : node->AllComponents()) {
      if (component->IsRunning() && dynamic_cast<Handler*>(component)) return node;
    }
  }
  return nullptr;
}

Node* FindDragged(Node* from) {
  for (Node* node = from; node; node = node->Parent()) {
    for (Component* component : node->AllComponents()) {
      auto* handler = component->IsRunning() ? dynamic_cast<DragHandler*>(component) : nullptr;
      if (handler && handler->TakesDrag()) return node;
    }
  }
  return nullptr;
}

template <class Handler>
void Tell(const Ref<Node>& node, const char* what, void (Handler::*method)(PointerEvent&),
          PointerEvent& event) {
  if (node)
    EventSystem::SendTo<Handler>(node.Get(), what, [&](Handler& handler) { (handler.*method)(event); });
}

void MoveOver(Pointer& pointer, Node* over) {
  pointer.event.over = over;
  const bool isThere = !pointer.entered.empty() && pointer.entered[0].Get() == over;
  if (over ? isThere : pointer.entered.empty()) return;
  std::vector<Ref<Node>> now;
  for (Node* node = over; node; node = node->Parent()) now.push_back(node);
  const std::vector<Ref<Node>> before = std::exchange(pointer.entered, now);
  auto isIn = [](const std::vector<Ref<Node>>& list, const Ref<Node>& node) {
    return std::find(list.begin(), list.end(), node) != list.end();
  };
  for (const auto& node : before) {
    if (!isIn(now, node)) Tell(node, "OnPointerExit", &PointerExitHandler::OnPointerExit, pointer.event);
  }
  for (const auto& node : now) {
    if (!isIn(before, node))
      Tell(node, "OnPointerEnter", &PointerEnterHandler::OnPointerEnter, pointer.event);
  }
}

// What was tapped has made way for something else: a double tap isn't meant for that. Two buttons side by side may be
// tapped as quickly as one likes.
bool IsSecondTap(const Pointer& pointer) {
  constexpr double kBetweenTaps = 0.5;
  constexpr float kFinger =
      100;  // in units of the interface: on a tablet, neighbours are as close as on a phone
  const Node* wanted = pointer.clicked ? pointer.clicked.Get() : pointer.event.pressed.Get();
  const Node* last = s_lastClick.on.Get();
  const bool isQuick = s_lastClick.time >= 0 && Time::Scaled() - s_lastClick.time < kBetweenTaps;
  if (!wanted || wanted == last || !isQuick) return false;
  const Canvas* canvas = wanted->GetInParent<Canvas>();
  const Vec2 way = pointer.event.position - s_lastClick.position;
  if (way.Length() > kFinger * (canvas ? canvas->ScaleFactor() : 1)) return false;
  const std::vector<PointerHit> there = EventSystem::HitsAt(s_lastClick.position);
  return !last || there.empty() || FindHandler<PointerClickHandler>(there[0].node.Get()) != last;
}

void Press(Pointer& pointer) {
  PointerEvent& event = pointer.event;
  pointer.isDown = true;
  event.pressPosition = event.position;
  event.pressTime = Time::Real();
  event.isDragging = false;
  event.mayClick = true;
  Node* over = event.over.Get();
  if (s_selected && (!over || !over->IsChildOf(*s_selected))) EventSystem::Select(nullptr);
  pointer.clicked = FindHandler<PointerClickHandler>(over);
  event.dragged = FindDragged(over);
  event.pressed = FindHandler<PointerDownHandler>(over);
  if (!event.pressed) event.pressed = pointer.clicked;
  Tell(event.dragged, "OnDragReady", &DragReadyHandler::OnDragReady, event);
  if (!event.mayClick) {  // it was meant for what moved there
    event.pressed = pointer.clicked = nullptr;
  } else if (IsSecondTap(pointer)) {  // a list can still be dragged from there
    if (event.dragged == event.pressed) event.dragged = nullptr;
    event.pressed = pointer.clicked = nullptr;
  }
  Tell(event.pressed, "OnPointerDown", &PointerDownHandler::OnPointerDown, event);
}

void LetGo(Pointer& pointer) {
  Tell(pointer.event.pressed, "OnPointerUp", &PointerUpHandler::OnPointerUp, pointer.event);
  pointer.event.pressed = nullptr;
  pointer.event.mayClick = false;
}

void Drag(Pointer& pointer) {
  PointerEvent& event = pointer.event;
  if (!event.dragged || event.delta == Vec2()) return;
  if (!event.isDragging) {
    const float threshold = EventSystem::PixelsHere(kDragThreshold);
    const Vec2 way = event.position - event.pressPosition;
    if (way.Length() < threshold) return;
    event.dragPosition = event.pressPosition + way * (threshold / way.Length());
    event.isDragging = true;
    event.mayClick = false;
    if (event.pressed != event.dragged) LetGo(pointer);  // what was pressed is out of it: the list scrolls
    Tell(event.dragged, "OnBeginDrag", &DragHandler::OnBeginDrag, event);
  }
  Tell(event.dragged, "OnDrag", &DragHandler::OnDrag, event);
}

void Release(Pointer& pointer) {
  PointerEvent& event = pointer.event;
  pointer.isDown = false;
  const bool isClick = event.mayClick && !event.isCancelled && pointer.clicked &&
                       FindHandler<PointerClickHandler>(event.over.Get()) == pointer.clicked.Get();
  LetGo(pointer);
  if (isClick) {
    const double now = Time::Real();
    event.clicks = now - pointer.clickTime < kDoubleClickTime ? event.clicks + 1 : 1;
    pointer.clickTime = now;
    s_lastClick = {pointer.clicked, event.position, Time::Scaled()};
    Tell(pointer.clicked, "OnPointerClick", &PointerClickHandler::OnPointerClick, event);
  }
  if (event.isDragging) {
    if (!event.isCancelled) {
      Tell<DropHandler>(FindHandler<DropHandler>(event.over.Get()), "OnDrop", &DropHandler::OnDrop, event);
    }
    Tell(event.dragged, "OnEndDrag", &DragHandler::OnEndDrag, event);
  }
  event.isDragging = false;
  event.dragged = pointer.clicked = nullptr;
}

void Cancel(Pointer& pointer) {
  const bool before = std::exchange(s_cancelling, true);
  pointer.event.isCancelled = true;
  if (pointer.isDown) {
    Release(pointer);
    pointer.isIgnored = true;
  }
  MoveOver(pointer, nullptr);
  pointer.event.isCancelled = false;
  s_cancelling = before;
}

void Move(Pointer& pointer, Vec2 position, Vec2 delta) {
  pointer.event.position = position;
  pointer.event.delta = delta;
  const std::vector<PointerHit> hits = EventSystem::HitsAt(position);
  MoveOver(pointer, hits.empty() ? nullptr : hits[0].node.Get());
}

void DeliverTouch(const Touch& touch) {
  Pointer& pointer = s_pointers[touch.id];
  pointer.event.pointer = touch.id;
  if (touch.phase == TouchPhase::Began) pointer.isIgnored = false;
  if (pointer.isIgnored) return;
  if (touch.phase == TouchPhase::Canceled) return Cancel(pointer);
  Move(pointer, touch.position, touch.delta);
  if (touch.phase == TouchPhase::Began) Press(pointer);
  if (pointer.isDown) Drag(pointer);
  if (touch.phase == TouchPhase::Ended) {
    if (pointer.isDown) Release(pointer);
    MoveOver(pointer, nullptr);
  }
}

void DeliverMouse() {
  Pointer& pointer = s_pointers[WindowEvent::Mouse];
  PointerEvent& event = pointer.event;
  event.pointer = WindowEvent::Mouse;
  Move(pointer, Input::MousePosition(), Input::MousePosition() - event.position);
  for (int button = 0; button < 3; ++button) {
    if (pointer.isDown || !Input::IsMouseDown(button)) continue;
    event.button = button;
    pointer.isIgnored = false;
    Press(pointer);
  }
  if (pointer.isDown) Drag(pointer);
  if (pointer.isDown && !Input::IsMouseHeld(event.button)) Release(pointer);
  event.scroll = Input::MouseScroll();
  if (event.scroll != Vec2()) {
    Tell<ScrollHandler>(FindHandler<ScrollHandler>(event.over.Get()), "OnScroll", &ScrollHandler::OnScroll,
                        event);
  }
}

}  // namespace

void EventSystem::Deliver() {
  GameInput::Tick();
  s_delivering = true;
  const std::vector<Touch> touches = Input::Touches();
  for (const Touch& touch : touches) DeliverTouch(touch);
  if (touches.empty() && Input::HasMouse()) DeliverMouse();
  s_delivering = false;
}

bool EventSystem::IsDelivering() { return s_delivering; }
void EventSystem::DeliverKey(const std::function<void()>& answer) {
  s_delivering = true;
  Guarded("key", answer);
  s_delivering = false;
}

std::vector<PointerHit> EventSystem::HitsAt(Vec2 screen) {
  std::vector<PointerHit> hits;
  for (Canvas* canvas : Canvas::All()) {
    auto* raycaster = canvas->GetNode().Get<GraphicRaycaster>();
    if (!raycaster || !raycaster->IsRunning()) continue;
    const Camera* camera = canvas->GetCamera();
    if (camera && !camera->PixelRect().Contains(screen)) continue;
    const Node* parent = canvas->GetNode().Parent();
    Finder{*canvas, canvas->ScreenToWorld(screen), hits}.Search(
        canvas->GetNode(), parent ? CanvasGroup::At(*parent) : CanvasGroup::State());
  }
  std::reverse(hits.begin(), hits.end());
  return hits;
}

bool EventSystem::IsOverInterface(Vec2 screen) { return !HitsAt(screen).empty(); }

void EventSystem::CancelAll() {
  std::vector<int> pointers;
  for (const auto& [id, pointer] : s_pointers) pointers.push_back(id);
  for (int id : pointers) Cancel(s_pointers[id]);
}

void EventSystem::HandDragOn(PointerEvent& event, Node& to) {
  event.dragged = &to;
  Tell(event.dragged, "OnDragReady", &DragReadyHandler::OnDragReady, event);
  Tell(event.dragged, "OnBeginDrag", &DragHandler::OnBeginDrag, event);
}

float EventSystem::PixelsHere(float pixels) { return pixels * Window::Size().x / 1080; }

bool EventSystem::IsCancelling() { return s_cancelling; }
Node* EventSystem::Selected() { return s_selected.Get(); }
void EventSystem::Select(Node* node) { s_selected = node; }

void EventSystem::Reset() {
  s_pointers.clear();
  s_lastClick = {};
  s_selected = nullptr;
}

}  // namespace engine
