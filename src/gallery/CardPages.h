/*
 * Declares four builders, each of which receives its host by reference.
 */
#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildCards(platform::Host& host);
void BuildChanges(platform::Host& host);
void BuildChests(platform::Host& host);
void BuildStages(platform::Host& host);

} // namespace gallery
