/*
 * Keeps pop-ups in an ordered list for each scene and opens those of the active scene one at a
 * time. Add sorts one in, TriggerScene makes a scene active, and ProcessPop goes on until a window
 * stands, the listener or SetProcessable holds it back, or the scene is used up. NotifyComplete
 * takes out the one shown and tells the listener, without calling ProcessPop itself. Callbacks may
 * call back into the controller, so entries are copied or taken out before those run.
 */
#include "ui/popups/AutoPopController.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "ui/core/IUICtrlBase.h"
#include "ui/core/OpeningPop.h"

namespace ui {

// ---------------------------------------------------------------- what waits

AutoPopController::Node* AutoPopController::Find(int id) {
  for (auto& [scene, nodes] : m_scenes) {
    for (Node& node : nodes) {
      if (node.config.Id == id) return &node;
    }
  }
  return nullptr;
}

bool AutoPopController::HasPopup(int id) const { return const_cast<AutoPopController*>(this)->Find(id); }

bool AutoPopController::HasPopupInScene(UIPopSceneEnum scene) const {
  const auto at = m_scenes.find(scene);
  return at != m_scenes.end() && !at->second.empty();
}

bool AutoPopController::IsSceneBlockRaycast(UIPopSceneEnum scene) const {
  const auto at = m_scenes.find(scene);
  return at != m_scenes.end() && std::any_of(at->second.begin(), at->second.end(),
                                             [](const Node& node) { return node.config.BlockRaycast; });
}

int AutoPopController::PopCount() const {
  int count = 0;
  for (const auto& [scene, nodes] : m_scenes) count += int(nodes.size());
  return count;
}

std::vector<AutoPopConfig> AutoPopController::Waiting() const {
  std::vector<AutoPopConfig> waiting;
  for (const auto& [scene, nodes] : m_scenes) {
    for (const Node& node : nodes) {
      // Those passed over are still listed, since a new start of their scene lets them wait again.
      if (node.state != Node::State::IsShown) waiting.push_back(node.config);
    }
  }
  return waiting;
}

void AutoPopController::Add(AutoPopConfig config) {
  // A second one with the same id is dropped without any of its callbacks; the first keeps its
  // place.
  if (Find(config.Id)) return;
  const UIPopSceneEnum scene = config.Scene;
  Scene& nodes = m_scenes[scene];
  const auto isOfGroup = [&](const Node& node) { return node.config.Group == config.Group; };
  const auto first = std::find_if(nodes.begin(), nodes.end(), isOfGroup);
  auto place = first;
  if (first == nodes.end()) {
    // A new group goes before the first entry of higher order, and so behind those of equal order.
    place = std::find_if(nodes.begin(), nodes.end(),
                         [&](const Node& node) { return node.config.GroupOrder > config.GroupOrder; });
  } else {
    config.GroupOrder = first->config.GroupOrder;  // the group stays together
    // Within a group, 2 goes between 1 and 3, and an equal one behind those already there.
    while (place != nodes.end() && isOfGroup(*place) &&
           place->config.GroupInternalOrder <= config.GroupInternalOrder) {
      ++place;
    }
  }
  nodes.insert(place, {std::move(config)});
  m_listener.OnBlockRaycastChanged();
  // A scene that was waited for while empty starts with its first pop-up.
  if (m_isProcessable && m_waitingTriggerScene == scene) TriggerScene(scene);
}

std::optional<AutoPopConfig> AutoPopController::Take(int id) {
  for (auto& [scene, nodes] : m_scenes) {
    const auto at =
        std::find_if(nodes.begin(), nodes.end(), [id](const Node& n) { return n.config.Id == id; });
    if (at == nodes.end()) continue;
    // Handed out by value, so the callers run its callbacks when it has already left the list.
    // None is run here.
    AutoPopConfig config = std::move(at->config);
    nodes.erase(at);
    m_listener.OnBlockRaycastChanged();
    return config;
  }
  return std::nullopt;
}

bool AutoPopController::Remove(int id) {
  const std::optional<AutoPopConfig> config = Take(id);
  if (!config) return false;
  if (config->CancelledCallback) engine::Guarded("pop-up cancelled", config->CancelledCallback);
  // The one removed may have been shown and have held up the rest.
  ProcessPop();
  return true;
}

// ---------------------------------------------------------------- shown

// The group that has begun comes first; then whatever has the best place, however late it arrived.
AutoPopController::Node* AutoPopController::Next() {
  Scene& nodes = m_scenes[*m_activeScene];
  Node* next = nullptr;
  for (Node& node : nodes) {
    if (node.state != Node::State::Waits) continue;
    // If group 5 has begun and one of another group sorts in before it, the rest of group 5 still
    // goes first. FREE_POP_GROUP stands for no group begun.
    if (m_runningGroup != AutoPopConfig::FREE_POP_GROUP && node.config.Group == m_runningGroup) return &node;
    if (!next) next = &node;
  }
  return next;
}

// One that isn't is asked again when home comes back.
static bool IsDue(const AutoPopConfig& config) {
  // Without a condition it is due; with one, isDue stays false unless that returns true.
  bool isDue = !config.Condition;
  if (!isDue) engine::Guarded("pop-up condition", [&] { isDue = config.Condition(); });
  if (!isDue && config.SkippedCallback) engine::Guarded("pop-up skipped", config.SkippedCallback);
  return isDue;
}

void AutoPopController::ProcessPop() {
  // Callbacks and listeners below can lead back here. The inner call returns at once, and the loop
  // sees what they changed on its next round.
  if (!m_isProcessable || m_isProcessing) return;
  m_isProcessing = true;
  while (m_activeScene && m_isProcessable) {
    Scene& nodes = m_scenes[*m_activeScene];
    const auto isShown = [](const Node& node) { return node.state == Node::State::IsShown; };
    if (std::any_of(nodes.begin(), nodes.end(), isShown)) break;
    if (Node* next = Next()) {
      // One that is put off leaves the list without a callback. One that may not open yet stays,
      // ends the loop, and is asked about again at the next call.
      if (m_listener.PutsOff(next->config)) {
        Take(next->config.Id);
        continue;
      }
      if (!m_listener.MayOpen(next->config)) break;
      const AutoPopConfig config = next->config;  // callbacks may take it out
      m_runningGroup = config.Group;
      // Set before the condition and the window's creation run, so that an end reported during
      // them is accepted by NotifyComplete.
      next->state = Node::State::IsShown;
      if (!IsDue(config)) {
        // Looked up anew, as the condition or the skipped callback may have removed it.
        if (Node* early = Find(config.Id)) early->state = Node::State::WasPassedOver;
      } else if (!Open(config)) {
        Take(config.Id);  // it did what it had to, or never will
      }
      continue;
    }
    nodes.clear();  // those that were passed over
    // Cleared before the listener hears of it, so that it can trigger another scene from there;
    // this loop then goes on with that one.
    const UIPopSceneEnum completed = *std::exchange(m_activeScene, std::nullopt);
    m_listener.OnBlockRaycastChanged();
    m_listener.OnSceneCompleted(completed);
  }
  m_isProcessing = false;
}

// False without a window: it would never report its end.
bool AutoPopController::Open(const AutoPopConfig& config) {
  engine::Ref<IUICtrlBase> window;
  engine::Guarded("pop-up", [&] {
    // Lives just as long as CreateUI runs. A pop-up that the player has clicked for is passed on
    // as UNDEFINED instead of its id.
    const OpeningPop opening(
        config.IsClickPoped ? UIPopDefinitionEnum::UNDEFINED : UIPopDefinitionEnum(config.Id),
        config.PageFrom);
    window = config.CreateUI ? config.CreateUI() : nullptr;
  });
  // A window that has closed again while being created counts as none.
  if (!window || !window->IsActive()) return false;
  window->SetAutoPopId(config.Id);
  m_listener.OnOpened(config);
  if (config.OpenCallback) engine::Guarded("pop-up opened", config.OpenCallback);
  return true;
}

void AutoPopController::NotifyComplete(int id) {
  const Node* node = Find(id);
  // A second report for the same id, or one for a pop-up that isn't shown, does nothing.
  if (!node || node->state != Node::State::IsShown) return;
  const std::optional<AutoPopConfig> config = Take(id);
  if (config->CompleteCallback) engine::Guarded("pop-up complete", config->CompleteCallback);
  m_listener.OnClosed();
}

// ---------------------------------------------------------------- screens

void AutoPopController::TriggerScene(UIPopSceneEnum scene) {
  // While one scene is active another isn't queued; the call is simply lost.
  if (m_activeScene || !HasPopupInScene(scene)) return;
  m_activeScene = scene;
  m_runningGroup = AutoPopConfig::FREE_POP_GROUP;
  for (Node& node : m_scenes[scene]) {
    // These are left from a run that was suspended, as a completed scene clears its list.
    if (node.state == Node::State::WasPassedOver) node.state = Node::State::Waits;
  }
  ProcessPop();
}

void AutoPopController::SuspendScene(UIPopSceneEnum scene) {
  // The list stays as it is. One still shown holds up the scene after a new start until its end is
  // reported.
  if (m_activeScene == scene) m_activeScene = std::nullopt;
}

void AutoPopController::CancelScene(UIPopSceneEnum scene) {
  // Touches the scene only while it is active, unlike ForgetScene, which empties it in any case.
  if (m_activeScene == scene) ForgetScene(scene);
}

void AutoPopController::ForgetScene(UIPopSceneEnum scene) {
  SuspendScene(scene);
  // The list is emptied first, so a callback that adds to this scene fills a new one and doesn't
  // disturb the loop. One being shown gets its cancelled callback too.
  for (const Node& node : std::exchange(m_scenes[scene], {})) {
    if (node.config.CancelledCallback) engine::Guarded("pop-up cancelled", node.config.CancelledCallback);
  }
  m_listener.OnBlockRaycastChanged();
}

void AutoPopController::EnterWaitTriggerScene(UIPopSceneEnum scene) {
  // The first scene waited for stays until it is left by its own name.
  if (!m_waitingTriggerScene) m_waitingTriggerScene = scene;
}
void AutoPopController::ExitWaitTriggerScene(UIPopSceneEnum scene) {
  if (m_waitingTriggerScene == scene) m_waitingTriggerScene = std::nullopt;
}

void AutoPopController::SetProcessable(bool isProcessable) {
  if (std::exchange(m_isProcessable, isProcessable) == isProcessable) return;
  m_listener.OnBlockRaycastChanged();
  if (!m_isProcessable) return;
  // Without an active scene the one waited for starts now; otherwise the active one goes on where
  // it was held.
  if (!m_activeScene && m_waitingTriggerScene) return TriggerScene(*m_waitingTriggerScene);
  ProcessPop();
}

}  // namespace ui
