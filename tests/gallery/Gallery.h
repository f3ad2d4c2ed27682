#pragma once

// The gallery opens every screen and looks at it:
//
//     class Shop : public Gallery<MapTest> {};
//     TEST_F(Shop, Offers) {
//         OpenMapAt(30);
//         Play("tap shop_tab");
//         Look("offers");
//     }
//
// As tests they run in German, whose words are the longest, on a 9:16 screen. tools/gallery runs them in every language
// and shape, and keeps the pictures; it sets GALLERY_LANGUAGE, GALLERY_SHAPE and GALLERY_PICTURES.

#include "tests/game/LoadedGameTest.h"

namespace Lexmoor {

/// Gives the device its language, its size and its notch.
void SetUpGalleryDevice();
/// On the top screen and the alerts over it no label says its key, is tiny or needs more room than it has; no button is
/// tiny, lies under the notch or takes taps of another one; and a popup's panel fits.
void ExpectTidyScreen();
/// Where the running test's next picture goes; none when nobody asked for pictures.
std::optional<std::filesystem::path> NextPicture(const std::string& name);
/// Tests draw no frames, and large art gets its pixels a few frames after it is first drawn.
void LetArtBecomeSharp();

template <class Fixture>
class Gallery : public Fixture {
protected:
    Gallery() {
        SetUpGalleryDevice();
        this->GivePlayer(R"({"campaign_language": "en"})");
    }

    /// When what has just begun to move has had its time.
    void Look(const std::string& name, double seconds = 0.5) {
        this->Settle();
        this->Play("frames " + std::to_string(std::lround(seconds * 60)));
        LookNow(name);
    }
    void LookNow(const std::string& name) {
        SCOPED_TRACE(name);
        ExpectTidyScreen();
        if (const auto file = NextPicture(name)) {
            LetArtBecomeSharp();
            this->Screenshot(*file);
        }
    }
    void LookAndClose(const std::string& name) {
        Look(name);
        Brindle::UI::Screens().HideTop(true, true);
        this->Settle();
    }
};

} // namespace Lexmoor
