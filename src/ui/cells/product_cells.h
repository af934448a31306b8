#pragma once

class CollectionView;

// Registers product cards and rows and both kinds of related links, as the base screen's list operations need them.
void registerProductCells(CollectionView& list);
