#pragma once
// The page of a buff that levels bring: how many are still to be passed, or how long it runs. Levels that the
// player hasn't seen counted are counted as it opens.
//
//   class UICtrlCoinBuffMain : public ui::UICtrlBase<UICtrlCoinBuffMain, UIViewBuffPage, BuffPage> {
//     LevelBuffManager& Buff() const override { return CoinBuffMgr::Instance(); }
//   };
#include "activities/buffs/LevelBuffManager.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "ui/core/UICtrlBaseClock.h"
#include "ui/guides/EnGuideType.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace activities {

struct UIViewBuffPage : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBgBtn, ContinueBtn);
  TEXTS(DescText, ProgressText);
  PARTS(ui::ProgressBar, ProgressBar);
  NODES(ClockRootTransform);
};

class BuffPage : public ui::UICtrlBaseClock {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnEnd() override;

 protected:
  virtual LevelBuffManager& Buff() const = 0;
  virtual std::string TextOnTheWay(int levelsLeft) const = 0;
  virtual std::string TextWhenReady() const = 0;
  virtual void OnBarMoves() {}
  // Points at the button that tells more, the first time that there are levels to be passed.
  void ExplainOnce(storage::StorageField<bool>& isExplained, ui::EnGuideType type, int text,
                   engine::Node& button) const;

 private:
  UIViewBuffPage& Parts() const { return static_cast<UIViewBuffPage&>(*View()); }
  bool IsReady() const;  // earned, or running
  void OnCount(float levels);
};

template <class TWindow>
void OfferBuffPage(ui::UIPopDefinitionEnum popId, bool resumeMenuPlay) {
  ui::AutoPopConfig pop = ui::AutoPopUIManager::CreateConfig<TWindow>(popId);
  const auto reopenCard = [] { level::UICtrlMenuPlayBase::OpenUI(level::OpenMenuPlayWay::enNone); };
  if (resumeMenuPlay) pop.CreateUI = [=]() -> ui::IUICtrlBase* { return TWindow::OpenUI({}, reopenCard); };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(pop));
}

}  // namespace activities
