#pragma once

namespace content {
namespace staging {
class Script;
}

/// The story's last film: the hall in which nothing falls, until somebody makes himself small.
void WriteSmall(staging::Script& s);

}  // namespace content
