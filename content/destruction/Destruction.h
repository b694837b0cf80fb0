#pragma once

namespace content {

/// Lets the buildings of the city give way: holes with rooms behind them, and how they come down.
void AddDestruction();

}  // namespace content
