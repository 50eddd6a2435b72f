// NotCopied: marks a component that isn't copied, because another one on the same object recreates it.
#pragma once

struct NotCopied {};
