#pragma once

#include "platform/grid/grid_document.h"

// Who is logged in, and who has been.
GridDocument usersLoggedIn();
GridDocument loginsByUser(); // how often each one has logged in, and when last

enum class LoginOrder { NewestFirst, ByUser };
GridDocument logins(LoginOrder order);
