#pragma once
// The list of what would be lost, inside the window through which a level is given up.
#include "engine/ui/LayoutGroup.h"
#include "level/windows/end/SaveDialogManager.h"
#include "level/windows/EventPanels.h"
#include "ui/core/UICtrlBase.h"
#include "ui/core/UIItemBase.h"

namespace events {
class UIItemSuperCardLevelBase;
}

namespace level {

// How one thing that is at stake is shown.
struct SaveDialogCommonData {
  std::string IconName;
  int Word = 0;            // a text
  std::string SaveNumber;  // empty: none
  engine::Vec2 SaveTextPosition{60, -58.5f};
  bool ShowCross = false;
  engine::Vec2 CrossPosition{74.1f, -58};
};

// One thing that is at stake.
class SaveDialogCommonAsset : public ui::UIItemBase {
 public:
  IMAGES(SignalDialogIcon_image);
  PARTS(engine::RectTransform, SignalIconCrossSign_obj);
  TEXTS(SignalIconCount_text_simple, Word);
  void SetState(const SaveDialogCommonData& data);
};

struct UIViewSaveDialog : ui::UIViewBase {
  NODES(BoarderNormal, BoarderOneHitWin);
  TEXTS(SaveDialogTxt);
  PARTS(engine::GridLayout, DialogParents);  // arranges the entries
};

class UICtrlSaveDialog : public ui::UICtrlBase<UICtrlSaveDialog, UIViewSaveDialog> {
 public:
  void SetState();  // lists what the manager has chosen
  std::string_view OpenClip() const override { return "ui_anim_savedialog_open"; }

 private:
  void Arrange(int count);
  void ShowEntry(const SaveDialogManager::Entry& entry);
  void Clear();
  std::vector<engine::Ref<SaveDialogCommonAsset>> m_saveDialogAssetList;
  std::vector<engine::Ref<ui::IUICtrlBase>> m_details;
};

// --- entries that say more than an icon and a number ---

// How far the abyssal gem quest has come.
struct UIViewSaveDialogAbyssalQuest : ui::UIViewBase {
  TEXTS(AbyssalQuestCount_text);
};
class UICtrlSaveDialogAbyssalQuest
    : public ui::UICtrlBase<UICtrlSaveDialogAbyssalQuest, UIViewSaveDialogAbyssalQuest,
                            ui::Shows<LevelStake>> {
  void OnShow() override;
};

// By how much the next win of the one-shot event counts.
struct UIViewSaveDialogOneShot : ui::UIViewBase {
  TEXTS(OneShotCount_text_simple);
};
class UICtrlSaveDialogOneShot
    : public ui::UICtrlBase<UICtrlSaveDialogOneShot, UIViewSaveDialogOneShot, ui::Shows<LevelStake>> {
  void OnShow() override;
};
class UICtrlSaveDialogOneHitWin : public ui::UICtrlBase<UICtrlSaveDialogOneHitWin, UIViewSaveDialogOneShot> {
};

// The cards of the super card buff, one of each tier.
struct UIViewSaveDialogSuperCard : ui::UIViewBase {
  LIST_OF(engine::Node, LevelRoots);
};
class UICtrlSaveDialogSuperCard
    : public ui::UICtrlBase<UICtrlSaveDialogSuperCard, UIViewSaveDialogSuperCard> {
  void OnShow() override;
  std::vector<engine::Ref<events::UIItemSuperCardLevelBase>> m_cards;
};

}  // namespace level
