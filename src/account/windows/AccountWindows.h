#pragma once
// What the player sees of signing in and out. Each is a question that a task asks, or its result; see Question.h.
#include "account/windows/Question.h"
#include "app/device/SignInChannel.h"

namespace account {

using app::LoginChannelType;

// ---------------------------------------------------------------- behind the gear

enum class SaveProgressChoice { None, SignIn, SignOut, RestoreProgress };

struct SaveProgressData {
  bool isSignedIn = false;
  bool isSafe = false;  // by his account at the phone's games service, for example
  bool isBack = false;  // his progress is elsewhere, and nothing here is worth keeping
};

struct UIViewSavePorgress : ui::UIViewBase {
  CLOSE_BUTTONS(blackBack_btn, close_btn);
  NODES(faceBookLogin_obj, faceBookLogout_obj);  // signed out; signed in
  TEXTS(Title_txt, Says_txt);
  BUTTONS(signIn_btn, signOut_btn, crossPlatformMigration_btn);
};

class UICtrlSavePorgress : public Question<UICtrlSavePorgress, UIViewSavePorgress,
                                           ui::Shows<SaveProgressData>, SaveProgressChoice::None> {
  void RegisterEvent() override;
  void OnShow() override;
};

// Before the search on the other kind of phone, which needs a sign-in.
class UICtrlRestoreProgress : public Question<UICtrlRestoreProgress> {};

// ---------------------------------------------------------------- in

struct LoginGuideData {
  int coins = 0;  // for the first time; 0: none
};

struct UIViewLoginGuide : UIViewQuestion {
  TEXTS(CoinRewardNum_txt);
  NODES(Reward);
};

class UICtrlLoginGuide : public Question<UICtrlLoginGuide, UIViewLoginGuide, ui::Shows<LoginGuideData>> {
  void OnShow() override;
};

struct LoginResultData {
  bool IsSuccess = false;
  LoginChannelType Ctype = LoginChannelType::none;
};

struct UIViewLoginResult : UIViewMessage {
  TEXTS(Title_txt, Says_txt);
  NODES(SucceedSpr_obj, FailedSpr_obj);
  IMAGES(ChannelLogo_img);
};

class UICtrlLoginResult : public Question<UICtrlLoginResult, UIViewLoginResult, ui::Shows<LoginResultData>> {
  void OnShow() override;
};

// The service doesn't know the player any more.
class UICtrlFacebookReconnect : public Question<UICtrlFacebookReconnect> {};

// ---------------------------------------------------------------- out

struct UIViewLogout : UIViewQuestion {
  TEXTS(description_txt);
};

class UICtrlLogout : public Question<UICtrlLogout, UIViewLogout, ui::Shows<LoginChannelType>> {
  void OnShow() override;
};

struct UIViewLogoutResult : UIViewMessage {
  TEXTS(Title_txt);
  IMAGES(ChannelLogo_img);
};

class UICtrlLogoutResult
    : public Question<UICtrlLogoutResult, UIViewLogoutResult, ui::Shows<LoginChannelType>> {
  void OnShow() override;
};

// For good, with all that the player has.
struct UIViewDeleteAccount : UIViewQuestion {
  TEXTS(UserIDTxt);
};

class UICtrlDeleteAccount : public Question<UICtrlDeleteAccount, UIViewDeleteAccount> {
  void OnShow() override;
};

}  // namespace account
