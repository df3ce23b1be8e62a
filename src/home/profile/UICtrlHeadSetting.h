#pragma once
// The wardrobe: the player chooses a head, a frame, a badge and a name style, and sees at once what others
// will see. Badges are put on in a window of their own; the rest, and a new name, once it is saved.
#include <array>
#include <vector>

#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"
#include "home/profile/UIItemName.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/lists/TabGroupController.h"

namespace home {

struct HeadIconChooseTableData;
class UIItemCommonHead;
class UIItemHeadSettingCell;

struct UIViewHeadSetting : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BlankBtn);
  NODES(PlayerHeadRoot_tra);
  PARTS(UIItemName, PlayerName);
  TEXTS(LevelText);
  BUTTONS(EditNameBtn);
  PARTS(engine::InputField, InputName_input);  // in place of the name while it is written
  PARTS(ui::TabGroupController, TabGroupCtrl);
  NODES(ContentListHead, ContentListFrame, ContentListBadge, ContentListNameStyle);
  NODES(SelectHeadFlag, SelectFrameFlag, SelectBadgeFlag, SelectNameStyleFlag);
  NODES(HeadTabRedPoint, GreenPoint, BadgeTabRedPoint, NameStyleTabRedPoint);
  BUTTONS(SaveBtn);
};

struct HeadSettingData {
  std::string from;  // for analytics
};

class UICtrlHeadSetting
    : public ui::UICtrlBase<UICtrlHeadSetting, UIViewHeadSetting, ui::Shows<HeadSettingData>> {
 public:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void Tick() override;
  void OnEnd() override;

 private:
  enum Tab { Heads, Frames, Badges, NameStyles, TabCount };
  static Tab TabOf(const HeadIconChooseTableData& row);

  // --- lists ---
  engine::Node* ListOf(Tab tab) const;
  void AddCell(const HeadIconChooseTableData& row);
  bool AddCells(Tab tab, size_t most);  // false: there may be more to add
  engine::Task<> AddOtherCells(engine::CancelToken owner);
  void ShowTab(int tab);
  void ForgetNewOnes(int tab);
  void RefreshMarks();
  void OnAvatarDecorationResourceReady(const std::string&) { AddOtherCells(Alive()).Start(); }
  void OnSeasonActivityGoldenStateChange(bool) { RefreshMarks(); }

  // --- choosing ---
  void OnClickCell(UIItemHeadSettingCell& cell);
  engine::Task<> FetchSocialPicture(engine::CancelToken owner);
  void ShowHint(const HeadIconChooseTableData& row) const;
  void ShowChosen();  // marks, preview and the save button
  void MarkChosen(Tab tab, int iconId);

  // --- the name ---
  void EditName();
  void OnNameTyped(std::string typed);
  void EndEditing();
  void ShowName();
  bool IsRenamed() const;
  bool IsNameFineOrSays() const;

  // --- saving ---
  bool IsHeadChanged() const;
  bool IsStyleChanged() const;
  void OnClickSave();
  void Save();

  std::vector<engine::Ref<UIItemHeadSettingCell>> m_cells;
  engine::Ref<UIItemCommonHead> m_PlayerHead;
  int m_curSelectHeadId = 0, m_curSelectFrameId = 0, m_curSelectNameStyleId = 0;
  int m_tab = -1;
  std::string m_name;  // as it is written
  bool m_isEditing = false;
};

// What a name may be: letters of the player's language, digits, "_" and single blanks; twelve letters at most.
std::string FilterPlayerName(std::string_view typed);
std::string FilterOthersName(std::string_view typed);  // those of all languages

}  // namespace home
