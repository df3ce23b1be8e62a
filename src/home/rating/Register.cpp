/*
 * Registers the star window, and a cloud record that carries two values of User between phones:
 * how often the rating was asked for, and whether the survey was offered. One function fills the
 * record, the other copies it back.
 */
#include "core/Register.h"
#include "home/rating/UICtrlPraise.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerSeason.pb.h"
#include "ui/core/WindowList.h"

namespace home {

using Game::Proto::ConfServerRatingPopData;
using player::User;
using enum storage::CsDataPriority;

const core::Registration<ui::WindowList> s_ratingWindows([](ui::WindowList& windows) {
  windows.Add<UICtrlPraise>();
});

// Asked on one phone, a player isn't asked on the next.
const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<ConfServerRatingPopData>(
      {storage::UserDataType::rating_popup, Third, Third, 3},
      [](ConfServerRatingPopData& record) {
        record.set_showtimes(User::Instance().FiveStartShowTime);
        record.set_survey(User::Instance().HasOpenUserSurvey);
      },
      [](const ConfServerRatingPopData& record) {
        // Replaces the local count; 1 or more silences the rating conditions here as well.
        User::Instance().FiveStartShowTime = record.showtimes();
        User::Instance().HasOpenUserSurvey = record.survey();
      });
});

}  // namespace home
