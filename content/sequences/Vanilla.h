#pragma once

namespace content {

namespace staging {
class Script;
}

/// He comes back as heroes do, to fight something. He has brought an ice cream.
void WriteVanilla(staging::Script& s);

}  // namespace content
