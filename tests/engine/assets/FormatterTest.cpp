/*
 * Compares the formatter's output with a fixed layout, then feeds that layout back in, and checks
 * that a text with a fault yields no result.
 */
#include "tests/support/Warnings.h"

#include "engine/assets/language/Formatter.h"

#include <gtest/gtest.h>

namespace Tests {

TEST(Formatter, KeepsOrderAndCommentsAndLaysOutTheRest) {
    // A list or group inside a component stays on one line if it was written so, as clicked and
    // shadow are, and is spread out if it held a line break, as points and style are. Empty braces
    // disappear and runs of blank lines shrink to one.
    const std::string written = R"(# What players see first.


export caption=label/Text.key
export  icon = icon
object  offer {   # the root

  size : 800   600
  # above the button


  # says what it costs
  Button { label:label , clicked: [root.Buy ,tabs.Select "3", "bell".Ring 2] } # done
  Mask {
  }
  points: [ 0 0,
      10 20 ]
  shadow: {color:#00000080,offset:0 -4}
  style: { size: 3
      # why
      color: $accent }
  use a "widgets/a"
  use b "widgets/b" { }
  object label {

  }
}
)";
    const std::string wanted = R"(# What players see first.

export caption = label/Text.key
export icon = icon

object offer {  # the root
    size: 800 600
    # above the button

    # says what it costs
    Button {
        label: label
        clicked: [root.Buy, tabs.Select "3", "bell".Ring 2]
    }  # done

    Mask

    points: [
        0 0
        10 20
    ]
    shadow: { color: #00000080, offset: 0 -4 }
    style: {
        size: 3
        # why
        color: $accent
    }

    use a "widgets/a"

    use b "widgets/b"

    object label
}
)";
    EXPECT_EQ(Engine::Format("test", written), wanted);
    // Formatting a formatted text must change nothing, or files would differ after each run.
    EXPECT_EQ(Engine::Format("test", wanted), wanted);
}

TEST(Formatter, LeavesFilesWithFaultsAlone) {
    // The fault goes to the log, and the empty result tells the caller that there is nothing to
    // write back.
    const ExpectedLog log("never closed");
    EXPECT_FALSE(Engine::Format("test", "object a {\n"));
}

} // namespace Tests
