// MadeAnew: a component that another one on the same object has made, and makes again on each copy of it.
#pragma once

struct MadeAnew {};
