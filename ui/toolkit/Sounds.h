#pragma once

namespace toolkit {

/// The sounds of widgets, by their numbers in the sound table.
enum SoundId { PointerOnEntry = 20004, Shuffle = 20005 };

/// Without effect while the game has no sounds yet.
void PlaySound(int soundId);

}  // namespace toolkit
