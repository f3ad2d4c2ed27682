// With Standard.h and Messages.h: what tests need.

#define GTEST_HAS_PTHREAD 1
#include <gmock/gmock.h>
#include <gtest/gtest.h>
