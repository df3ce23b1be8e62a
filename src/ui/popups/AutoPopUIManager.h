#pragma once
// The queue in which home shows its pop-ups one after another: rewards, results of events, offers, guides.
// They wait until home is there, for each other, and for windows that the player has opened; a pop-up is over
// when its window has gone.
//
//   AutoPopUIManager::Instance().OpenUI<UICtrlFreeReward>(UIPopDefinitionEnum::FREE_REWARD, {.coins = 100});
//
// or, with conditions and callbacks of its own:
//
//   AutoPopConfig gift = AutoPopUIManager::CreateConfig<UICtrlGift>(UIPopDefinitionEnum::BUBBLE_GIFT);
//   gift.Condition = [] { return IsGiftDue(); };
//   AutoPopUIManager::Instance().OpenUI(std::move(gift));
//
// UNDEFINED: one that the player asked for with a tap. It has no place of its own and comes last.
// A few are shown on each visit to home (HomeVisit.h). The others wait until the player comes back from a level. An
// event's invitations and offers go with its icon, and with a tap on it: its pop-ups are known by their numbers, as 5101 is
// of event 51.
#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "engine/loop/Task.h"
#include "ui/popups/HomeVisit.h"

namespace home {
class IIconManager;
}

namespace ui {

namespace event {

// --- what the queue is told ---
inline constexpr core::Event<> AutoUIPopCheckPause{"AutoUIPopCheckPause"};      // home is left, or covered
inline constexpr core::Event<> AutoUIPopCheckRestart{"AutoUIPopCheckRestart"};  // home stands
inline constexpr core::Event<> AutoUIPopCheckClear{"AutoUIPopCheckClear"};
inline constexpr core::Event<> AutoPopFogExplorationOn{"AutoPopFogExplorationOn"};
inline constexpr core::Event<> AutoPopFogExplorationClear{"AutoPopFogExplorationClear"};

// --- what it tells ---
inline constexpr core::Event<> OnAutoPopSceneCompleted{
    "OnAutoPopSceneCompleted"};  // all of home's were shown
// While a pop-up of home waits, nothing of home can be touched; then again.
inline constexpr core::Event<bool> OnAutoPopBlockRaycast{"OnAutoPopBlockRaycast"};

}  // namespace event

class AutoPopUIManager : public core::SingletonBase<AutoPopUIManager>, private AutoPopController::Listener {
 public:
  template <class T>
  static AutoPopConfig CreateConfig(UIPopDefinitionEnum popId, typename T::Data data = {}) {
    AutoPopConfig config = PlaceOf(popId);
    config.CreateUI = [data = std::move(data)]() -> IUICtrlBase* { return T::OpenUI(data); };
    return config;
  }
  // At that place, and beside others that wait there: the queue takes one pop-up of an id.
  template <class T>
  static AutoPopConfig CreateAnother(UIPopDefinitionEnum popId, typename T::Data data = {}) {
    AutoPopConfig config = CreateConfig<T>(popId, std::move(data));
    config.Id = m_nextPopId++;
    return config;
  }
  template <class T>
  void OpenUI(UIPopDefinitionEnum popId, typename T::Data data = {}) {
    OpenUI(CreateConfig<T>(popId, std::move(data)));
  }
  void OpenUI(AutoPopConfig config);
  void CancelUI(int popId);  // one that is shown already stays, and the next one comes
  void CancelUI(UIPopDefinitionEnum popId) { CancelUI(int(popId)); }
  // The player goes there by himself: its invitations needn't come any more.
  void CancelInvitations(const home::IIconManager& event);
  // He has tapped what leads to a page that was put off. False: there is none.
  bool BringForward(UIPopDefinitionEnum popId, const char* pageFrom, std::function<void()> onClosed = {});
  // Home is left for a level: what he has tapped, and what hasn't opened yet, doesn't come after it.
  void ForgetTaps();
  void BeginVisit();  // the game has begun, or a level has ended: what was put off may come

  bool HasPop(UIPopDefinitionEnum popId) const;  // also one that was put off
  bool TellsOfNewEvent() const;                  // on this visit
  bool HasPopInScene(UIPopSceneEnum scene) const;
  bool IsSceneBlockRaycast(UIPopSceneEnum scene) const;
  static bool IsGroundFree();  // home or the land is in front, and no window comes over it
  int PopCount() const;
  int PopCountExcludeAnimUI() const;  // without the flights of rewards

 private:
  friend class core::SingletonBase<AutoPopUIManager>;
  AutoPopUIManager();
  ~AutoPopUIManager() override;
  static AutoPopConfig PlaceOf(UIPopDefinitionEnum popId);
  template <class Method, class... Args>
  void Both(Method method, Args... args);

  void NotifyComplete(int id);
  void OnSceneCompleted(UIPopSceneEnum scene) override;
  void OnBlockRaycastChanged() override;
  bool PutsOff(const AutoPopConfig& next) override;
  bool MayOpen(const AutoPopConfig& next) override;
  void OnOpened(const AutoPopConfig& opened) override;
  void OnClosed() override;
  std::optional<AutoPopConfig> TakePutOff(int popId);
  void CancelThose(const std::function<bool(const AutoPopConfig&)>& isMeant);  // of all that wait
  engine::Task<> ContinueAfterWindows();
  engine::Task<> ContinueNextFrame();
  engine::Task<> AwaitRest();
  void OnClear();
  void OnPause();
  void OnRestart();
  void OnFogExplorationOn();
  void OnFogExplorationClear();

  // What the player asks for need not wait for pop-ups that let home be touched: then the queues change
  // roles, and the other goes on beside the main one.
  AutoPopController m_first{*this}, m_second{*this};
  AutoPopController *m_mainController = &m_first, *m_noBlockRaycastController = &m_second;
  bool m_isHomeBlocked = false, m_waitsForWindows = false;
  HomeVisit m_visit;
  int m_restsAwaited = 0;  // the last one counts
  std::vector<AutoPopConfig> m_forNextVisit;
  static inline int m_nextPopId = kFirstFreePopId;
};

}  // namespace ui
