/*
 * Keeps one entry for each outside account that is linked to the player, and brings over what was
 * stored in two earlier forms. The migration reads a JSON text first, then the single account in
 * the fields of User, and passes both through SetChannelAccount, the way by which new links come
 * in, too. Edit finds or adds the entry, so linking a channel again overwrites it. The getters
 * look through the same list and answer with null or an empty text when a channel isn't linked.
 */
#include "account/LinkedAccountsData.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "engine/base/Guard.h"
#include "engine/base/Json.h"
#include "player/User.h"

namespace account {

using player::User;

namespace {

// What older versions kept as the text of a preference.
void TakeText(LinkedAccountsData& data, const std::string& text) {
  // Entries without a uid are dropped by SetChannelAccount, which also sets the login time to now,
  // whatever the text says.
  const engine::Json list = engine::Json::Parse(text, "linked accounts");
  for (const engine::Json& each : list.Items()) {
    const auto channel = LoginChannelType(each["channel_type"].AsInt());
    const app::SignedInPerson person{.uid = each["uid"].AsString(),
                                     .name = each["name"].AsString(),
                                     .email = each["email"].AsString(),
                                     .head_url = each["head_url"].AsString()};
    data.SetChannelAccount(channel, person, each["is_bound_to_device"].AsBool(), each["qn_uid"].AsString());
  }
}

// Before there were several, the one account had no kind of its own.
LoginChannelType IdentifyOldChannelType(const User& user) {
  // An Apple id decides first, even if there is a token as well; a token alone means Facebook.
  if (!user.AppleUserIdKey->empty()) return LoginChannelType::apple;
  return user.ChannelToken.Get().empty() ? LoginChannelType::none : LoginChannelType::facebook;
}

}  // namespace

void LinkedAccountsData::InitializeAndMigrateOldData() {
  User& user = User::Instance();
  if (!user.LinkedAccountsDataJson->empty()) {
    engine::Guarded("accounts of an earlier version", [&] { TakeText(*this, user.LinkedAccountsDataJson); });
    // Emptied even when reading failed, so that a broken text isn't tried again at each start.
    // Entries read before the error stay.
    user.LinkedAccountsDataJson = "";
  }
  // After the text, which may still contain this channel.
  RemoveChannel(LoginChannelType::email_deprecated);
  const LoginChannelType old = IdentifyOldChannelType(user);
  // Without a uid or a known kind there is nothing to take over, and the old fields stay as they
  // are.
  if (user.ChannelUid->empty() || old == LoginChannelType::none) return;
  SetChannelAccount(old,
                    {.uid = user.ChannelUid,
                     .name = user.ChannelName,
                     .email = user.ChannelEmail,
                     .head_url = user.ChannelHeadUrl},
                    false, user.QNServer_UserID);
  // Only after the fields have been copied. Once they are cleared, a later call finds no old
  // account and can't overwrite a newer link with it.
  user.ClearLegacyChannelData();
}

const ChannelAccountInfo* LinkedAccountsData::GetChannelAccount(LoginChannelType channel) const {
  for (const ChannelAccountInfo& each : accounts) {
    if (each.channel_type == int(channel)) return &each;
  }
  return nullptr;
}

// With Facebook and Apple linked, asking for Facebook gives true; with Facebook alone, or nothing
// at all, false.
bool LinkedAccountsData::IsLinkedBeside(LoginChannelType channel) const {
  return std::ranges::any_of(accounts.List(),
                             [=](const auto& account) { return account->channel_type != int(channel); });
}

std::string LinkedAccountsData::GetChannelUid(LoginChannelType channel) const {
  const ChannelAccountInfo* account = GetChannelAccount(channel);
  return account ? account->uid.Get() : std::string();
}

std::string LinkedAccountsData::GetChannelHeadUrl(LoginChannelType channel) const {
  const ChannelAccountInfo* account = GetChannelAccount(channel);
  return account ? account->head_url.Get() : std::string();
}

// A new entry has no channel yet. The caller has to set channel_type at once, or the next search
// won't find it.
ChannelAccountInfo& LinkedAccountsData::Edit(LoginChannelType channel) {
  for (ChannelAccountInfo& each : accounts) {
    if (each.channel_type == int(channel)) return each;
  }
  return accounts.Add();
}

void LinkedAccountsData::SetChannelAccount(LoginChannelType channel, const app::SignedInPerson& person,
                                           bool isBoundToDevice, const std::string& player) {
  // Somebody without a uid changes nothing: an entry that is already there isn't cleared.
  if (person.uid.empty()) return;
  ChannelAccountInfo& account = Edit(channel);
  account.channel_type = int(channel);
  // Everything is replaced, so an empty name or address wipes out the one known before.
  account.name = person.name, account.uid = person.uid, account.email = person.email;
  account.head_url = person.head_url;
  account.last_login_time = core::TimeUtils::GetTotalSecondsSince1970UTC();
  account.is_bound_to_device = isBoundToDevice;
  account.qn_uid = player;
}

void LinkedAccountsData::RemoveChannel(LoginChannelType channel) {
  // From the end, because RemoveAt moves the later entries down. Of A, B, B, C both B go; counting
  // upwards would step over the second. The other methods see only the first entry of a channel,
  // so a duplicate left here would come back to light.
  for (int i = accounts.Count() - 1; i >= 0; --i) {
    if (accounts[i].channel_type == int(channel)) accounts.RemoveAt(i);
  }
}

}  // namespace account
