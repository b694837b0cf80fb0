#pragma once

namespace content {
namespace staging {
class Screenplay;
}

/// The story's last film: the hall in which nothing falls, until somebody makes himself small.
void WriteSmall(staging::Screenplay& s);

}  // namespace content
