#pragma once

namespace korvalt {

// Gives a new player the gift that ends the guide. It stays until the server has been asked for it.
void showNewcomersGift();

}  // namespace korvalt
