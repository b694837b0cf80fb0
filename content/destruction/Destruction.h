#pragma once

namespace content {

/// Lets the buildings of the city give way: holes with rooms behind them, and how they come down;
/// and whoever is hurt bleed.
void AddDestruction();

}  // namespace content
