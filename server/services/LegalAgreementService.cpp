/*
 * Keeps what users answer about their age and about ad tracking, and derives the terms of service
 * from the first. Send stores only whether the user is under age, then reads the terms back
 * through TermsOf. The ad tracking status is stored apart and has no influence on those terms.
 */
#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include "BR/Rpc/Cindral/legal_agreement_service.pb.h"

namespace Server {
namespace {

using cindral::LegalAgreement;
using AdTracking = cindral::TermsOfService::AdTracking;

// An age of 17 is stored as under age, 18 is not.
constexpr int kAgeOfConsent = 18;
constexpr int kHighestAge = 150;

/// The keys of the game's texts.
AdTracking::Response Explanation() {
    AdTracking::Response texts;
    texts.set_explanation("ad_tracking.explanation.body");
    texts.set_confirm_button("ad_tracking.explanation.positive");
    texts.set_decline_button("ad_tracking.explanation.negative");
    return texts;
}

LegalAgreement::Response Send(Backend& backend, const Caller& caller, const LegalAgreement::Request& request) {
    Require(request.age() >= 0 && request.age() <= kHighestAge, "That is no age.");
    // Without an age the user counts as old enough, but only if there is no answer yet: an earlier
    // "under age" stays.
    if (request.age() == 0) // the popup didn't ask
        backend.Store.Query("INSERT OR IGNORE INTO agreements VALUES (?, 0)", caller.UserId);
    else
        backend.Store.Query("REPLACE INTO agreements VALUES (?, ?)", caller.UserId, request.age() < kAgeOfConsent);
    // Read from the store and not from the request, because the insert above may have left an
    // older answer in place.
    LegalAgreement::Response response;
    *response.mutable_terms_of_service_data() = TermsOf(backend, caller.UserId).data();
    return response;
}

AdTracking::Response SetAdTracking(Backend& backend, const Caller& caller, const AdTracking::Request& request) {
    Require(request.ad_tracking_status().size() <= 32, "That is no status.");
    // The latest status replaces the one before.
    backend.Store.Query("REPLACE INTO ad_tracking VALUES (?, ?)", caller.UserId, request.ad_tracking_status());
    return Explanation();
}

} // namespace

void AddLegalAgreementService(Router& router, Database& store) {
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS agreements (
            user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE, is_under_age INTEGER NOT NULL);
        CREATE TABLE IF NOT EXISTS ad_tracking (
            user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE, status TEXT))");
    router.Add("/br.rpc.cindral.LegalAgreementService/Send", Send);
    router.Add("/br.rpc.cindral.LegalAgreementService/AdTracking", SetAdTracking);
}

cindral::TermsOfService TermsOf(Backend& backend, std::uint64_t userId) {
    // There are three states: no row means that the user hasn't answered, 1 means under age and 0
    // old enough. Without a row the popup is displayed, and the user isn't treated as under age.
    const auto agreement = backend.Store.Find("SELECT is_under_age FROM agreements WHERE user_id = ?", userId);
    const bool isUnderAge = agreement && agreement->Number(0) != 0;

    cindral::TermsOfService terms;
    auto& config = *terms.mutable_config();
    config.set_display(!agreement);
    config.set_display_age(true);
    config.set_default_age(kAgeOfConsent);
    auto& data = *terms.mutable_data();
    data.set_is_anonymous(isUnderAge);
    data.set_is_under_age_of_consent(isUnderAge);
    data.set_facebook_enabled(!isUnderAge);
    // Needs a row as well, so a user who hasn't answered has given no consent, although isUnderAge
    // is false for them too.
    data.set_video_ads_gdpr_consent(agreement && !isUnderAge);
    *data.mutable_ad_tracking_consent() = Explanation();
    return terms;
}

} // namespace Server
