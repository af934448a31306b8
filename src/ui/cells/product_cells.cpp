#include "ui/cells/product_cells.h"

#include "ui/cells/mock_card_cell.h"
#include "ui/cells/mock_row_cell.h"
#include "ui/cells/prod_card_cell.h"
#include "ui/cells/prod_row_cell.h"
#include "ui/view/collection_view.h"

void registerProductCells(CollectionView& list) {
    list.registerCell<ProdCardCell>(ProdCardCell::reuseId);
    list.registerCell<ProdRowCell>(ProdRowCell::reuseId);
    list.registerCell<MockCardCell>(MockCardCell::reuseId);
    list.registerCell<MockRowCell>(MockRowCell::reuseId);
}
