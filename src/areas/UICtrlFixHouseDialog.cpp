#include "areas/UICtrlFixHouseDialog.h"

#include <charconv>

#include "areas/UICtrlMiniBuildNew.h"
#include "config/ConvertorTool.h"
#include "config/GameTable.h"
#include "core/DebugView.h"

namespace areas {
namespace {

constexpr float kLettersEachSecond = 40;
constexpr float kSpeakerX = 265, kSpeakerY = 60, kNameX = 270,
                kNameY = 151;  // on the right; mirrored on the left

void ShowTopOfBuilding(bool isShown) {
  if (UICtrlMiniBuildNew* build = UICtrlMiniBuildNew::UICtrl()) build->PlayIconMoveAni(isShown);
}

}  // namespace

void UICtrlFixHouseDialog::RegisterEvent() {
  AddUIClickEvent(uiview->Next_Button, [this] { m_isTapped = true; });
  AddUIClickEvent(uiview->Skip_Button, [this] { OnClickClose(); });
}

void UICtrlFixHouseDialog::OnShow() {
  ShowTopOfBuilding(false);
  if (!ReadLines()) m_lines.clear();
  Speak(Alive()).Start();
}

void UICtrlFixHouseDialog::OnEnd() {
  ShowTopOfBuilding(true);
  if (auto end = std::exchange(m_data.EndAction, nullptr)) end();
}

// False when one of them can't be read: half a conversation helps nobody.
bool UICtrlFixHouseDialog::ReadLines() {
  m_lines.clear();
  for (const std::string& text : config::ConvertorTool::StringToList_String(m_data.DialogContent, ';')) {
    int id = 0;
    const bool isNumber = std::from_chars(text.data(), text.data() + text.size(), id).ec == std::errc();
    const auto* line = isNumber ? config::GameTable::FixHouseDialogContentTableAsset.Lookup(id) : nullptr;
    if (!line) core::DebugView::assertSampled("Content Table Data error contend dialog cur Id:" + text);
    if (!line) return false;
    m_lines.push_back(line);
  }
  return true;
}

void UICtrlFixHouseDialog::ShowSpeaker(const config::FixHouseDialogContentTableData& line) {
  const float side = line.RolePos ? 1 : -1;
  uiview->MainRole->SetAnchoredPosition({side * kSpeakerX, kSpeakerY});
  uiview->MainRole->GetNode().SetLocalScale({-side, 1, 1});  // looks at the other one
  uiview->NameRoot_rect->SetAnchoredPosition({side * kNameX, kNameY});
  uiview->DialogCorner_rect->GetNode().SetLocalScale({side, 1, 1});
  uiview->RoleName_Text_simple->SetString(line.RoleName);
  uiview->MainRole_Img->sprite = assets::AssetManager::LoadSprite(line.RoleImageName);
}

engine::Task<> UICtrlFixHouseDialog::Speak(engine::CancelToken) {
  auto isTapped = [this] { return m_isTapped; };
  for (const auto* line : m_lines) {
    ShowSpeaker(*line);
    const std::string text = config::GameTable::GetStr(line->DialogContent);
    uiview->DialogContent_Text->SetString(text);
    uiview->OKButton_Obj.SetActive(false);
    m_isTapped = false;
    for (size_t letters = 1; letters < text.size() && !m_isTapped; ++letters) {
      uiview->DialogContent_Text->visibleCharacters = int(letters);
      co_await engine::Seconds(1 / kLettersEachSecond);
    }
    uiview->DialogContent_Text->visibleCharacters = int(text.size());
    uiview->OKButton_Obj.SetActive(true);
    m_isTapped = false;
    co_await engine::Until(isTapped);
  }
  co_await engine::NextFrame();
  OnClickClose();
}

}  // namespace areas
