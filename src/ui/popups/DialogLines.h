#pragma once
// Conversations as tables keep them: a list of lines, "3;7;8", whose rows say who speaks on which side.
//
//   UICtrlCommonDialog::Say({ReadDialogLines(talk->DialogContent, GameTable::FixHouseDialogContentTableAsset)});
#include <charconv>

#include "config/ConvertorTool.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "ui/popups/UICtrlCommonDialog.h"

namespace ui {

// None when one of them can't be read: half a conversation helps nobody.
template <class Table>
std::vector<DialogLine> ReadDialogLines(const std::string& content, const Table& table) {
  std::vector<DialogLine> lines;
  for (const std::string& text : config::ConvertorTool::StringToList_String(content, ';')) {
    int id = 0;
    const bool isNumber = std::from_chars(text.data(), text.data() + text.size(), id).ec == std::errc();
    const auto* row = isNumber ? table.Lookup(id) : nullptr;
    if (!row) {
      core::DebugView::assertSampled("Content Table Data error contend dialog cur Id:" + text);
      return {};
    }
    lines.push_back({.Text = config::GameTable::GetStr(row->DialogContent),
                     .Name = config::GameTable::GetStr(row->RoleName),
                     .Portrait = row->RoleImageName,
                     .IsRight = row->RolePos});
  }
  return lines;
}

}  // namespace ui
