#pragma once
// A queue of pop-ups, shown one at a time on the screen that they belong to. Groups go by GroupOrder and the
// pop-ups of a group by GroupInternalOrder, the lower first. What arrives later with a better place is next,
// unless a group has begun, which is shown to its end.
#include <functional>
#include <list>
#include <map>
#include <optional>
#include <vector>

#include "ui/popups/UIPopDefinitionEnum.h"

namespace ui {

class IUICtrlBase;

struct AutoPopConfig {
  // Of pop-ups without a row in AutoPopTable: the last ones.
  static constexpr int FREE_POP_GROUP = 0x7fffffff;

  int Id = 0;
  UIPopSceneEnum Scene = UIPopSceneEnum::Main;
  int Group = FREE_POP_GROUP, GroupOrder = FREE_POP_GROUP, GroupInternalOrder = FREE_POP_GROUP;
  bool BlockRaycast = true;         // nothing below can be touched while it waits
  bool IsClickPoped = false;        // the player has asked for it
  bool MayWait = true;              // for the next visit: no tap has led to it, and nobody waits for its end
  const char* PageFrom = nullptr;   // what reports call the way there; null: "icon" after a tap, else "popup"
  std::function<bool()> Condition;  // asked when its turn comes; without one it is always shown
  std::function<IUICtrlBase*()> CreateUI;  // opens its window
  std::function<void()> OpenCallback,
      CompleteCallback;                     // neither, where its condition fails or no window opens
  std::function<void()> SkippedCallback;    // its condition failed
  std::function<void()> CancelledCallback;  // it was taken out
};

class AutoPopController {
 public:
  class Listener {
   public:
    virtual ~Listener() = default;
    virtual void OnSceneCompleted(UIPopSceneEnum scene) = 0;  // all were shown
    virtual void OnBlockRaycastChanged() = 0;
    virtual bool PutsOff(const AutoPopConfig& next) = 0;  // true: it keeps it, and adds it again later
    virtual bool MayOpen(const AutoPopConfig& next) = 0;  // false: it calls Continue later
    virtual void OnOpened(const AutoPopConfig& opened) = 0;
    virtual void OnClosed() = 0;  // it calls Continue later: what follows from the window's end comes first
  };
  explicit AutoPopController(Listener& listener) : m_listener(listener) {}

  void Add(AutoPopConfig config);  // the first one of an id counts
  bool Remove(int id);             // a window that is open stays; false when there was none
  void NotifyComplete(int id);     // its window has gone
  void Continue() { ProcessPop(); }

  // --- when they are shown ---
  void SetProcessable(bool isProcessable);
  void TriggerScene(UIPopSceneEnum scene);  // nothing while one is active
  void SuspendScene(UIPopSceneEnum scene);  // goes on where it was when it is triggered again
  void CancelScene(UIPopSceneEnum scene);   // if it is active; nothing of it is shown any more
  void ForgetScene(UIPopSceneEnum scene);   // the same, also while it waits
  // From then on a pop-up that arrives for it triggers the scene.
  void EnterWaitTriggerScene(UIPopSceneEnum scene);
  void ExitWaitTriggerScene(UIPopSceneEnum scene);

  bool IsProcessable() const { return m_isProcessable; }
  bool HasPopup(int id) const;
  bool HasPopupInScene(UIPopSceneEnum scene) const;
  bool IsSceneBlockRaycast(UIPopSceneEnum scene) const;
  int PopCount() const;
  std::vector<AutoPopConfig> Waiting() const;  // those whose turn hasn't come

 private:
  struct Node {
    enum class State { Waits, IsShown, WasPassedOver };
    AutoPopConfig config;
    State state = State::Waits;
  };
  using Scene = std::list<Node>;

  Node* Find(int id);
  std::optional<AutoPopConfig> Take(int id);
  Node* Next();
  void ProcessPop();
  bool Open(const AutoPopConfig& config);

  Listener& m_listener;
  std::map<UIPopSceneEnum, Scene> m_scenes;  // each in the order of showing
  std::optional<UIPopSceneEnum> m_activeScene, m_waitingTriggerScene;
  int m_runningGroup = AutoPopConfig::FREE_POP_GROUP;
  bool m_isProcessable = false;
  bool m_isProcessing = false;  // what callbacks change is seen by the loop that runs
};

}  // namespace ui
