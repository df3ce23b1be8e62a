/*
 * Makes the team pack known to the rest of the program by adding it to shared lists: windows, chat
 * messages, activities, purchases, shop wares and cloud records. The lists reach the offer through
 * TeamPackManager, while what the player has bought and seen lies in User. The cloud record copies
 * those two fields out and back, tied to the run they belong to.
 */
#include "activities/Activities.h"
#include "events/teampack/TeamPackManager.h"
#include "events/teampack/UICtrlTeamDialogShareTeamPack.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerSeason.pb.h"
#include "shop/page/StoreWares.h"
#include "ui/core/WindowList.h"

namespace events {

using player::User;

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconTeamPack>();
  windows.Add<UICtrlTeamDialogShareTeamPack>();
  windows.Add<UICtrlTeamPack>();
  windows.Add<UICtrlWaresTeamPack>();
});

const core::Registration<social::ChatKinds> s_chat([](social::ChatKinds& kinds) {
  kinds.Add<UICtrlTeamDialogShareTeamPack>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<TeamPackManager, UICtrlIconTeamPack>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::TeamPacks, shop::OfferKind<TeamPackManager>());
});

const core::Registration<shop::StoreWares> s_wares([](shop::StoreWares& wares) {
  wares.AddTile<UICtrlWaresTeamPack>(shop::EnStoreWaresDisplayStyle::enTeamPack);
  wares.Add(shop::EnStoreWaresType::TeamPacks, [](const shop::StoreWaresInfo& ware) {
    // A bag leaves the shop as soon as it is bought, while the others stay. IsOpen also hides them
    // from a player without a team.
    return TeamPackManager::Instance().IsOpen() && !TeamPackManager::GetTeamPackBuyState(ware.ID);
  });
});

// What was bought in another run says nothing of this one.
const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<Game::Proto::ConfServerTeamPackData>(
      storage::UserDataType::teampackdata,
      [](Game::Proto::ConfServerTeamPackData& record) {
        // Run() is a number written as text, so it can be turned back into one for the record.
        record.set_currentround(std::stoi(TeamPackManager::Instance().Run()));
        record.set_uipop_state(User::Instance().TeamPack_UIPopState);
        record.set_buy_state(User::Instance().TeamPack_BuyState);
      },
      [](const Game::Proto::ConfServerTeamPackData& record) {
        // A record of run 7 that is read in run 8 is dropped whole, and the player's fields stay
        // as they are. Within the same run both fields are overwritten, not merged.
        if (std::to_string(record.currentround()) != TeamPackManager::Instance().Run()) return;
        User::Instance().TeamPack_UIPopState = record.uipop_state();
        User::Instance().TeamPack_BuyState = record.buy_state();
      });
});

}  // namespace events
