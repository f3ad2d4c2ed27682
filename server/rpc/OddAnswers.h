#pragma once

// What no sound server says, for those who try what the game makes of it.

namespace google::protobuf {
class Message;
}

namespace Server {

/// Of its fields, at any depth, one in so many goes missing or holds an odd value.
void MakeOdd(google::protobuf::Message& answer, int oneIn);

} // namespace Server
