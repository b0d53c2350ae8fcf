/*
 * Offers the functions that each fill a host with one page of figures.
 */
#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildSquad(platform::Host& host);
void BuildMotions(platform::Host& host);
void BuildGaits(platform::Host& host);
void BuildArmsPage(platform::Host& host);
void BuildRagdolls(platform::Host& host);

} // namespace gallery
