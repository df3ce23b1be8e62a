/*
 * Ties the small games to the rest of the program through registrations at file scope: their level
 * table, three windows, and the cloud record of how far the player has come with them. The record
 * has two functions, one that fills it from User and one that writes it back into User. They must
 * cover the same fields, or a value would be sent up and never come back.
 */
#include "core/Register.h"
#include "config/TableFormat.h"
#include "minigames/MiniGamesManager.h"
#include "minigames/windows/MiniGameWindows.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerMiniBuild.pb.h"
#include "ui/core/WindowList.h"

namespace minigames {

using Game::Proto::ConfServerMiniGameData;
using player::User;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("MiniGamesLevelsTable", config::GameTable::MiniGamesLevelsTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlMiniGameMenuPlay>();
  windows.Add<UICtrlMiniGameControls>();
  windows.Add<UICtrlMiniGameComplete>();
});

const core::Registration<net::CloudRecords> s_cloud([](net::CloudRecords& records) {
  records.Add<ConfServerMiniGameData>(
      {storage::UserDataType::minigamedata, storage::CsDataPriority::Third, storage::CsDataPriority::Third,
       3},
      [](ConfServerMiniGameData& record) {
        const User& user = User::Instance();
        record.set_lastpasslevelshowmini(user.LastPassLevelShowMini);
        record.set_showminilevelidx(user.ShowMiniLevelIdx);
        record.set_currentcycleminigametypeindex(user.CurrentCycleMiniGameTypeIndex);
        record.set_currenttakeoffminigametypeindex(user.CurrentTakeOffMiniGameTypeIndex);
        // Appends, so it relies on a record whose list is still empty.
        for (const int done : user.AllMiniGameTypeProLst) record.add_allminigametypeprolst(done);
        record.set_isshowguide(user.MiniGameIsGuide);
      },
      [](const ConfServerMiniGameData& record) {
        User& user = User::Instance();
        user.LastPassLevelShowMini = record.lastpasslevelshowmini();
        user.ShowMiniLevelIdx = record.showminilevelidx();
        user.CurrentCycleMiniGameTypeIndex = record.currentcycleminigametypeindex();
        user.CurrentTakeOffMiniGameTypeIndex = record.currenttakeoffminigametypeindex();
        // Replaces the whole list, so a second download doesn't double its entries.
        user.AllMiniGameTypeProLst =
            std::vector<int>(record.allminigametypeprolst().begin(), record.allminigametypeprolst().end());
        user.MiniGameIsGuide = record.isshowguide();
        // Comes last, so that the manager finds every field of User already brought up to date.
        MiniGamesManager::Instance().OnDownloadMiniGameData();
      });
});

}  // namespace minigames
