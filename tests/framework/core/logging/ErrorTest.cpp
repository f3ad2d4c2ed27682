/*
 * Checks how an Error turns into text, what clearing it leaves behind, and which record an
 * exception yields.
 */
#include "framework/core/logging/Error.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::ErrorHandling;

TEST(Error, ReadsAsCodeMessageAndDetail) {
    // Error(0, "x", "d") shows its code while Error("Not found") has none to show, so a given 0
    // differs from no code. Yet code 0 with an empty message is no error, even with a detail.
    const struct {
        Error error;
        bool hasError;
        std::string text;
    } cases[] = {
        {Error(), false, ""},
        {Error("Not found"), true, "Not found"},
        {Error(404, "Not found"), true, "404: Not found"},
        {Error(5), true, "5: "},
        {Error(0, "x", "d"), true, "0: x: d"},
        {Error(0, "", "d"), false, ""},
        {*Error::FromContext(7, "rpc"), true, ""},
    };
    for (const auto& [error, hasError, text] : cases) {
        EXPECT_EQ(error.HasError(), hasError) << text;
        EXPECT_EQ(error.ToString(), text);
    }
}

TEST(Error, ClearKeepsTheTextsForThePlayer) {
    auto error = std::make_shared<Error>(3, "m", "d", 7, "rpc");
    error->ClientMsg = "Try again";
    error->Clear();
    EXPECT_TRUE(Error::IsNullOrEmpty(error));
    EXPECT_EQ(error->ClientMsg, "Try again");
    EXPECT_EQ(error->Source, "rpc");
}

TEST(Error, AnExceptionGivesItsOwnRecordNoneOrANewOne) {
    const auto wrapped = std::make_shared<Error>(3, "full");
    const ErrorException exception(wrapped);
    EXPECT_STREQ(exception.what(), "3: full");
    // The pointers are equal: the thrown copy shares the record it was made with. A cancelled task
    // gives null, and other exceptions a new record that begins with the type's name.
    EXPECT_EQ(Error::FromException(std::make_exception_ptr(exception)), wrapped);
    EXPECT_EQ(Error::FromException(std::make_exception_ptr(TaskCancelledException("late"))), nullptr);
    const auto record = Error::FromException(std::make_exception_ptr(IoException("disk")));
    EXPECT_EQ(record->ToString(), "Engine.IoException: disk");
}
