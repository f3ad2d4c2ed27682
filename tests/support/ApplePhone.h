/*
 * Stands in for Apple's sign-in with a fixed user and answers within the call itself, without
 * waiting.
 */
#pragma once

#include "framework/integrations/providers/apple/AppleSignIn.h"

namespace Tests {

/// One on which Ada signs in at once.
struct ApplePhone : Brindle::AppleSignIn::EmptyAppleSignIn {
    bool IsAvailable() const override { return true; }
    bool IsConnected() const override { return isConnected; }
    void Login(Brindle::ErrorDelegate cbk, bool withUi) override {
        // Only a login with UI connects; a silent one leaves or makes the phone signed out. The
        // state is set before the event, so listeners already read the new one.
        isConnected = withUi;
        StateChangeEvent()();
        cbk(nullptr);
    }
    void Logout(Brindle::ErrorDelegate cbk) override {
        isConnected = false;
        StateChangeEvent()();
        if (cbk)
            cbk(nullptr);
    }
    Brindle::AppleSignIn::AppleSignInUser User() const override {
        Brindle::AppleSignIn::AppleSignInUser user;
        user.UserId = "7";
        user.FullName = "Ada";
        user.AuthCode = "code";
        return user;
    }

    bool isConnected = false;
};

} // namespace Tests
