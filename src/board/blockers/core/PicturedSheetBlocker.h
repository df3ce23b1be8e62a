#pragma once
// Sheets that lie over the pieces with a picture in every cell: lanterns on a string, firecrackers, tiles.
#include "board/blockers/core/JoinedBackgroundBlocker.h"
#include "board/cells/Tiled.h"
#include "config/level/LevelTiledData.h"

namespace board {

class PicturedSheetBlocker : public JoinedBackgroundBlocker {
 protected:
  struct Sheet {
    std::string_view sprite;
    int order = 0;  // 0: that of its layer
    const char* prefabName = "PicturedSheet";
  };
  PicturedSheetBlocker(int id, Sheet sheet) : JoinedBackgroundBlocker(id), m_sheet(sheet) {}
  std::string PrefabName() const final { return m_sheet.prefabName; }
  std::string_view SheetSprite() const final { return m_sheet.sprite; }
  DrawnAt GetDrawnAt() const final { return {"Block", m_sheet.order > 0 ? m_sheet.order : int(Layer())}; }
  void OnShown() override;
  virtual int PictureIcon() const { return TableData().data.IconId; }

  // For GroupId, where the level's record of its cell says which group it is of; without one it stands alone.
  template <class Record>
  int GroupIn(std::optional<Record> config::LevelTiledData::*record, int Record::*group) const {
    const auto& found = SelfTiled ? SelfTiled->TiledTableData().*record : std::nullopt;
    return found ? (*found).*group : -1;
  }

 private:
  const Sheet m_sheet;
};

}  // namespace board
