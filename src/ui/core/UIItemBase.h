#pragma once
// The base of widgets that windows place inside themselves: reward cells, heads, badges, rows of lists. They
// list their parts as views do, and are pooled:
//
//   auto* cell = GUIManager::Instance().AddUIItem<UIItemReward>(uiview->Rewards->Root().Get());
//   cell->Recycle();
#include <functional>
#include <map>
#include <tuple>

#include "assets/ResourcePool.h"
#include "core/EventDispatcher.h"
#include "ui/core/Parts.h"
#include "ui/core/UIEventListener.h"
#include "ui/widgets/GUIButton.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace engine {
class Animation;
}

namespace ui {

class UIItemBase : public assets::AssetBehaviour, public PartGroup {
 public:
  ~UIItemBase() override;

  void Recycle(float delay = 0) override;  // hides it, and gives it back to its pool
  virtual void SetParent(engine::Node* parent, bool needStayPosition = false);  // and shows it
  virtual void Open() {}
  virtual void Show();
  virtual void Hide();
  virtual void Tick() {}  // every fixed step, also while its window is only hidden
  bool IsHidden() const { return m_isHide; }

  void OnCreated() override;
  void OnFixed() override;
  void OnEnding() override;

 protected:
  void RegisterTimer(float delayTime, std::function<void()> endAction);
  void RecycleTimer();  // all of them; hiding does it too
  // Its length; calls back when it has ended, at once when there is none.
  float PlayRootAnimation(engine::Ref<engine::Animation> rootAnim, std::string_view clipName,
                          std::function<void()> callback = {});

  void AddUIClickEvent(engine::Ref<GUIButton> btn, UIEventListener::VoidDelegate del);
  void AddUIClickEvent(engine::Ref<GUIButton> btn, std::function<void()> del);
  void RemoveUIClickEvent(engine::Ref<GUIButton> btn);

  // Stays while the widget waits in its pool, and goes with it at the latest.
  template <class... Args, auto Method, class F>
  void AddEvent(core::Event<Args...> event, engine::Bound<Method, F> handler) {
    core::EventDispatcher::AddListener(event, handler);
    m_listening[KeyOf(event, handler)] = [=] { core::EventDispatcher::RemoveListener(event, handler); };
  }
  template <class... Args>
  void RemoveEvent(core::Event<Args...> event, std::type_identity_t<engine::Handler<Args...>> handler) {
    core::EventDispatcher::RemoveListener(event, handler);
    m_listening.erase(KeyOf(event, handler));
  }

 private:
  using ListenerKey = std::tuple<std::string_view, const void*, uintptr_t>;  // event, target, method
  template <class... Args>
  static ListenerKey KeyOf(core::Event<Args...> event,
                           std::type_identity_t<engine::Handler<Args...>> handler) {
    return {event.name, handler.target, reinterpret_cast<uintptr_t>(handler.call)};
  }
  void FillOnce();
  void EndListening();
  bool m_isHide = false;
  std::map<ListenerKey, std::function<void()>> m_listening;  // how each ends
};

}  // namespace ui
