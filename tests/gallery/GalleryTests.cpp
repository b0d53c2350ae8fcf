#include "gallery/Pages.h"

#include <gtest/gtest.h>
