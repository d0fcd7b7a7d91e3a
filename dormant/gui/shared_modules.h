#pragma once

// Copies the modules that several products share: from the folder of the one that brings it to its siblings'.
void copy_shared_product_modules();
