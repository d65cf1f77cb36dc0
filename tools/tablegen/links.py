"""The rows that content/ names, and those that hand-written tables expect of it."""

import re
from functools import cache

from tablegen.dialog import GUIDE_SCRIPT
from tablegen.facts import Facts, end_of
from tablegen.table import hand_written, read

# A hand-written table and its column; the table that the column names, and the file that fills it.
NAMED_BY_HAND = (
    ('cfixedshop', 'shopItemId', 'cshopitem', 'shop_goods.tsv'),
    ('cguildshop', 'randGoodsBaseId', 'crandgoodsbase', 'goods_pools.tsv'),
    ('climitedsaleshop', 'randGoodsBaseId', 'crandgoodsbase', 'goods_pools.tsv'),
    ('cguidetip', 'lines', 'cdialog', GUIDE_SCRIPT),
)


def check_links(tables):
    """`tables` are the new ones, by name."""

    @cache
    def ids_of(name):
        children = (table.name for table in read('tables') if table.parents == name)
        own = tables[name].rows if name in tables else hand_written(name)
        return set(own).union(*map(ids_of, children))

    for facts in Facts.declared:
        facts.check_rows(ids_of)
    for table, column, target, file in NAMED_BY_HAND:
        for row in hand_written(table).values():
            for named in map(int, re.findall('[1-9][0-9]*', str(getattr(row, column)))):
                if named not in ids_of(target):
                    reason = f'cfg/{table}.tsv names it'
                    raise end_of(file).mistake(f'wanted a line for {named} in this file: {reason}')
