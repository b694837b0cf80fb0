#pragma once

namespace content {

namespace staging {
class Screenplay;
}

/// He comes back as heroes do, to fight something. He has brought an ice cream.
void WriteVanilla(staging::Screenplay& s);

}  // namespace content
