#pragma once
// The list of what would be lost, inside the window through which a level is given up.
#include "engine/ui/LayoutGroup.h"
#include "level/windows/LevelEvents.h"
#include "level/windows/SaveDialogManager.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"

namespace level {

// How one thing that is at stake is shown.
struct SaveDialogCommonData {
  std::string IconName;
  std::string SaveNumber;  // empty: none
  engine::Vec2 SaveTextPosition{60, -58.5f};
  bool ShowCross = false;
  engine::Vec2 CrossPosition{74.1f, -58};
};

// One thing that is at stake.
class SaveDialogCommonAsset : public ui::UIItemBase {
 public:
  ui::Part<engine::Image> SignalDialogIcon_image{this, "SignalDialogIcon_image"};
  ui::Part<engine::RectTransform> SignalIconCrossSign_obj{this, "SignalIconCrossSign_obj"};
  ui::Part<ui::SimpleTextMeshPro> SignalIconCount_text_simple{this, "SignalIconCount_text_simple"};
  void SetState(const SaveDialogCommonData& data);
};

struct UIViewSaveDialog : ui::UIViewBase {
  ui::Part<engine::Node> BoarderNormal{this, "BoarderNormal"}, BoarderOneHitWin{this, "BoarderOneHitWin"};
  ui::Part<ui::SimpleTextMeshPro> SaveDialogTxt{this, "SaveDialogTxt", 21721};
  ui::Part<engine::GridLayout> DialogParents{this, "DialogParents"};  // arranges the entries
};

class UICtrlSaveDialog : public ui::UICtrlBase<UIViewSaveDialog> {
 public:
  static UICtrlSaveDialog* OpenUI(engine::Node* anchor);
  void InitCtrl() override;
  void Show() override;
  void SetState();  // lists what the manager has chosen
  void DestroyImmediately() override;

 private:
  void ShowEntry(const SaveDialogManager::Entry& entry);
  void Clear();
  std::vector<engine::Ref<SaveDialogCommonAsset>> m_saveDialogAssetList;
  std::vector<engine::Ref<ui::IUICtrlBase>> m_details;
};

// --- entries that say more than an icon and a number ---

// How far the abyssal gem quest has come.
struct UIViewSaveDialogAbyssalQuest : ui::UIViewBase {
  ui::Part<ui::SimpleTextMeshPro> AbyssalQuestCount_text{this, "AbyssalQuestCount_text"};
};
class UICtrlSaveDialogAbyssalQuest : public ui::UICtrlBase<UIViewSaveDialogAbyssalQuest> {
 public:
  void SetState(const LevelStake& stake);
};

// By how much the next win of the one-shot event counts.
struct UIViewSaveDialogOneShot : ui::UIViewBase {
  ui::Part<ui::SimpleTextMeshPro> OneShotCount_text_simple{this, "OneShotCount_text_simple"};
};
class UICtrlSaveDialogOneShot : public ui::UICtrlBase<UIViewSaveDialogOneShot> {
 public:
  void SetState(const LevelStake& stake);
};
class UICtrlSaveDialogOneHitWin : public ui::UICtrlBase<UIViewSaveDialogOneShot> {};

// The cards of the super card buff, one of each tier.
struct UIViewSaveDialogSuperCard : ui::UIViewBase {
  ui::Parts<engine::Node> LevelRoots{this, "LevelRoots", 3};
};
class UICtrlSaveDialogSuperCard : public ui::UICtrlBase<UIViewSaveDialogSuperCard> {
 public:
  void SetState(const LevelStake&);

 private:
  std::vector<EventPanelPtr> m_cards;
};

}  // namespace level
