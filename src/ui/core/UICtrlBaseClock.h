#pragma once
// The base of windows that show how long their event still runs. The clock comes from the pool and goes back
// with the window. Where it belongs, their views call ClockRootTransform.
//
//   class UICtrlRace : public UICtrlBase<UICtrlRace, UIViewRace, UICtrlBaseClock>
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace ui {

class UICtrlBaseClock : public IUICtrlBase {
 protected:
  virtual int m_CanvasOrderOffset() const { return 1; }  // above the window

  // `act` runs when the time is up; not for a clock that is there already.
  void InitCommonClock(engine::Node* rectTrans, double remainTime, std::string_view clockPath,
                       std::function<void()> act = {}) {
    if (m_clock) {
      act = nullptr;
    } else if (!TakeClock(rectTrans, clockPath)) {
      return;
    }
    m_clock->InitTime(remainTime, std::move(act));
    if (!m_clock) return;  // the time was up, and the window has gone
    const int layer = GetViewCanvasLayerID(), order = GetViewCanvasOrder();
    const bool hasOwn = layer != GUIManager::InvalidSorting && order != GUIManager::InvalidSorting;
    m_clock->SetCanvasSorting(hasOwn, layer, order + m_CanvasOrderOffset());
  }
  void ReleaseCommonClock() {
    if (m_clock) m_clock->Recycle();
    m_clock = nullptr;
  }

  // --- nothing while there is no clock ---
  using Clock = CommonActivityClock;
  using NodeRef = engine::Ref<engine::Node>;
  void RefreshCommonClock(double remainTime) { Do(&Clock::RefreshTime, remainTime); }
  void SetCommonClockActive(bool isActive) { Do(&Clock::SetActive, isActive); }
  void SetCommonClockText(std::string text) { Do(&Clock::SetText, std::move(text)); }
  void SetCommonClockTimeFormat(ClockTimeFormat format) { Do(&Clock::SetTimeFormat, format); }
  void RemoveCanvas() { Do(&Clock::RemoveCanvas); }

  engine::Ref<CommonActivityClock> m_clock;

  // --- the game doesn't call these yet ---
  // The time goes into a text of the window's own when the clock has none.
  void InitAttachTextClock(engine::Node* rectTrans, double remainTime, std::string_view clockPath,
                           engine::Ref<SimpleTextMeshPro> meshPro) {
    if (!m_clock) {
      if (!TakeClock(rectTrans, clockPath)) return;
      m_clock->AttachTxtComponent(meshPro);
    }
    m_clock->InitTime(remainTime);
  }
  void SetCommonClockScale(float scale) { Do(&Clock::SetClockRootScale, scale); }
  void SetCommonClockBgScale(float scale) { Do(&Clock::SetClockBgScale, scale); }
  void SetCommonClockTextScale(float scale) { Do(&Clock::SetClockTextScale, scale); }
  void UpdateClockLayout(NodeRef clockTarget, float clockScale, NodeRef textTarget, float textScale) {
    Do(&Clock::UpdateClockLayout, clockTarget, clockScale, textTarget, textScale);
  }
  void SetClockCanvasSorting(bool overrideSorting, int sortingLayerID, int sortingOrder) {
    Do(&Clock::SetCanvasSorting, overrideSorting, sortingLayerID, sortingOrder);
  }

 private:
  template <class Method, class... Args>
  void Do(Method method, Args&&... args) {
    if (m_clock) (m_clock.Get()->*method)(std::forward<Args>(args)...);
  }
  bool TakeClock(engine::Node* parent, std::string_view clockPath) {
    m_clock = assets::ResourceUIPool::Instance().Pop<CommonActivityClock>(clockPath);
    if (!m_clock) return false;
    m_clock->InitClock(parent);
    return true;
  }
};

}  // namespace ui
