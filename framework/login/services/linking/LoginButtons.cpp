/*
 * Sums up what a provider tells of its login as one state, finds the text for that state, and
 * paints a login button in one of three looks. A null provider counts as unavailable, so callers
 * need no check of their own. Texts are localized at each call, so asking again after a change of
 * language is enough to renew a label.
 */
#include "framework/login/services/linking/LoginButtons.h"

#include "engine/base/Console.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"

namespace Brindle::Login {

LoginState StateOf(const ILoginStatus* provider) {
    if (!provider || !provider->IsAvailable())
        return LoginState::Unavailable;
    // Asked before the connection, so a provider that reports both is shown as connecting.
    if (provider->IsConnecting())
        return LoginState::Connecting;
    return provider->IsConnected() ? LoginState::LoggedIn : LoginState::Login;
}

std::string LoginButtonTexts::TextFor(LoginState state) const {
    switch (state) {
    case LoginState::Unavailable:
        return Locale::LocalizeTextKey(UnavailableKey).Localize();
    case LoginState::Login:
        return Locale::LocalizeTextKey(LogInKey).Localize();
    case LoginState::Connecting:
        return Locale::LocalizeTextKey(ConnectingKey).Localize();
    case LoginState::LoggedIn:
        return Locale::LocalizeTextKey(LogOutKey).Localize();
    }
    // Reached only with a value outside the enum, since each of the four states returns above.
    throw ArgumentOutOfRangeException("state");
}

void LoginButtonTexts::VisitFields(FieldVisitor& fields) {
    fields.Field("unavailableKey", UnavailableKey);
    fields.Field("logInKey", LogInKey);
    fields.Field("connectingKey", ConnectingKey);
    fields.Field("logOutKey", LogOutKey);
}

void LoginButtonStyle::ApplyStyle() {
    Image *background = nullptr, *border = nullptr;
    for (Image* image : Object().GetAllInChildren<Image>(Search::WithInactive)) {
        if (image->Name() == "Background")
            background = image;
        else if (image->Name() == "Border")
            border = image;
    }
    // Both images are needed; without either, the button keeps the look it had.
    if (!background || !border)
        return Console::Warning("Couldn't find the images");

    const bool hasBorder = _style == LoginButtonLook::WhiteWithBlackBorder;
    // With a border of 200 by 50, the background becomes 199 by 49 and leaves the border image
    // larger by 1 each way.
    const float inset = hasBorder ? 1 : 0;
    background->SetSprite(_roundedCorners ? _circleSprite : nullptr);
    background->GetTransform().SetSizeDelta(border->GetTransform().SizeDelta() - Vector2{inset, inset});
    border->SetEnabled(hasBorder);
    // Copied after the background has its sprite, so that both have the same corners.
    if (hasBorder)
        border->SetSprite(background->GetSprite());

    const bool isBlack = _style == LoginButtonLook::Black;
    background->SetColor(isBlack ? kBlack : kWhite);
    background->SetGradient({kWhite, kWhite}); // a white box without picture and gradient isn't drawn
    if (Text* label = Object().GetInChildren<Text>())
        label->SetColor(isBlack ? kWhite : kBlack);
}

void LoginButtonStyle::VisitFields(FieldVisitor& fields) {
    fields.Field("style", _style);
    fields.Field("roundedCorners", _roundedCorners);
    fields.Field("circleSprite", _circleSprite);
}

} // namespace Brindle::Login
