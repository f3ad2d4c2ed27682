/*
 * Checks the converters between link texts and DeepLinkData in both directions. A table pairs
 * links with the text of the data they should give, or with null where the converter must refuse
 * them. Further tests write data as links and read them back. The last one binds the app's
 * information as a service, which adds the package to the link for a phone's browser.
 */
#include "tests/framework/dependency/TestServices.h"

#include "framework/dependency/Service.h"
#include "framework/integrations/links/DeepLinkConverters.h"
#include "framework/runtime/device/EngineDeviceInfo.h"

#include <gtest/gtest.h>

namespace {

using namespace Brindle;
using namespace Brindle::Deeplink;

const HostDeepLinkConverter host("lexmoor");
const PathDeepLinkConverter path("https", "lexmoor.invalid");
const QueryDeepLinkConverter query;
const AndroidChromeDeepLinkConverter browser("lexmoor", "go");

TEST(DeepLinkConverters, ReadTheirForms) {
    const struct {
        const IDeepLinkConverter& converter;
        const char* link;
        /// None when the converter refuses the link.
        const char* text;
    } cases[] = {
        {host, "lexmoor://invite?sender-id=12&referrer_name=Ann",
         "[DeepLinkData Action=invite sender-id=12 Referer=[DeepLinkReferrerData Name=Ann]]"},
        {host, "LexMoor://Invite/friend/?a=%C3%A9&b", "[DeepLinkData Action=invite/friend a=%C3%A9&b=]"},
        {host, "lexmoor://load-external-user?privilegedToken=secret&userId=1",
         "[DeepLinkData Action=load-external-user privilegedToken=***&userId=1]"},
        {host, "other://invite", nullptr},
        {host, "invite?sender-id=12", nullptr},
        {path, "https://lexmoor.invalid/a/b/?campaign=spring#top", "[DeepLinkData Action=a/b Campaign=spring]"},
        {path, "https://example.org/a", nullptr},
        {query, "a?b?c=1", "[DeepLinkData Action=a?b c=1]"},
        {query, "invite", "[DeepLinkData Action=invite]"},
        {query, "sender-id=12", "[DeepLinkData Action= sender-id=12]"},
        {browser, "lexmoor://go/invite?S.browser_fallback_url=x", "[DeepLinkData Action=/invite WebFallback=x]"},
        {browser, "lexmoor://go/?S.browser_fallback_url=x&webfallback=y", "[DeepLinkData Action=/ WebFallback=y]"},
    };
    for (const auto& [converter, link, text] : cases) {
        const auto data = converter.Parse(link);
        EXPECT_EQ(data.has_value(), text != nullptr) << link;
        // Both must be there: a wrong refusal has already failed above, and comparing a
        // std::string with a null text is undefined.
        if (data && text)
            EXPECT_EQ(data->ToString(), text) << link;
    }
}

TEST(DeepLinkConverters, WriteWhatTheyRead) {
    DeepLinkData data{.Action = "invite", .Parameters = {{"sender-id", "1 2"}}, .Campaign = "c1"};
    EXPECT_EQ(host.Serialize(data), "lexmoor://invite?sender-id=1%202&campaign=c1");
    EXPECT_EQ(path.Serialize(data), "https://lexmoor.invalid/invite?sender-id=1%202&campaign=c1");
    EXPECT_EQ(query.Serialize(data), "invite?sender-id=1%202&campaign=c1");
    // The list's type is spelled out because the three addresses have different types. A refused
    // link falls back to empty data and so fails the comparison. The browser form is left out, as
    // it doesn't write the form it reads.
    for (const IDeepLinkConverter* converter : std::initializer_list<const IDeepLinkConverter*>{&host, &path, &query})
        EXPECT_EQ(converter->Parse(converter->Serialize(data)).value_or(DeepLinkData()).ToString(), data.ToString());

    data.Referrer = DeepLinkReferrerData{.Id = "7", .Image = "fox"};
    data.WebFallback = "https://a.b";
    // A parameter named campaign takes the place of the Campaign field: the link holds "own" and
    // no "c1". The fallback is written twice, as a parameter and in the intent part.
    data.Parameters = {{"campaign", "own"}};
    EXPECT_EQ(browser.Serialize(data),
              "intent://go/invite?campaign=own&referrer_id=7&referrer_image=fox&webfallback=https%3A%2F%2Fa.b"
              "#Intent;scheme=lexmoor;S.browser_fallback_url=https%3A%2F%2Fa.b;end");
    EXPECT_EQ(query.Serialize({.Parameters = {{"a", "1"}}}), "a=1");
    // The action is read as "/invite", with its slash, and must not be written with two.
    EXPECT_EQ(browser.Serialize(*browser.Parse("lexmoor://go/invite")), "intent://go/invite#Intent;scheme=lexmoor;end");
    // Escaping keeps the question mark and the hash inside the path, where they would otherwise
    // end it.
    EXPECT_EQ(path.Serialize({.Action = "a?b#c", .Parameters = {{"d", "1"}}}), "https://lexmoor.invalid/a%3Fb%23c?d=1");
}

TEST(DeepLinkConverters, APhonesBrowserIsToldWhichProgramToOpen) {
    const Tests::TestServices services([](auto& container) {
        // The container's type is a template parameter here, so the word template is needed before
        // Bind and ToSingle.
        container.template Bind<Hardware::IAppInfo>().template ToSingle<Hardware::EngineAppInfo>();
        container.template Bind<IDeepLinkConverter>().ToMethod(
            [] { return std::make_unique<AndroidChromeDeepLinkConverter>("lexmoor", "go"); });
    });
    EXPECT_EQ(Service<IDeepLinkConverter>().Serialize({.Action = "play"}),
              "intent://go/play#Intent;scheme=lexmoor;package=" + Service<Hardware::IAppInfo>().Id() + ";end");
}

} // namespace
