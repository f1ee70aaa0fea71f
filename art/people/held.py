"""Things in the hand: the grip lies at (167, 248) in the right hand, at (89, 248) in the left."""
from kit.ink import *
from people.body import part


def sword(view='front'):
    a = part('sword')
    a.form('M161 232L158 150L166 134L174 150L171 232z', '#DDE8EA', 0, 0, 4.5,
           inside=area('M166 130v104h12V130z', 'slateL', .8))
    a.form('M150 230h32l-4 9h-24z', 'gold', 3, 0, 4).form('M161 239h10v20h-10z', 'woodD', 0, 0, 4)
    return {'sword': a.line('M166 262v8', 4, 'red').form(ell(166, 262, 6, 5), 'jade', 2, 0, 3.5)}


def spear(view='front'):
    a = part('spear').tube('M167 312V100', 6, 'wood', 4)
    a.form('M158 100Q154 70 167 40Q180 70 176 100z', '#DDE8EA', 0, 0, 4.5,
           inside=area('M167 36v66h16V36z', 'slateL', .8))
    a.form('M158 98h18l8 22l-8 -4l-4 13l-5 -9l-6 9l-2 -13l-9 4z', 'red', 3, 0, 4)
    a.form('M158 93h18v9h-18z', 'gold', 0, 0, 4)
    return {'spear': a}


def bow(view='front', drawn=False):
    """Drawn, it has an arrow on its string."""
    a = part('bow').line('M103 190L165 248L103 306' if drawn else 'M103 186V310', 3.2, 'ink2')
    if drawn:
        a.cord('M164 248H46', 7, 2.6, 'woodL').form('M54 240L34 248L54 256z', 'slateL', 0, 0, 4)
        a.form('M152 241h13l-4 7 4 7h-13l4-7z', 'red', 0, 0, 3.5)
        a.tube('M103 190Q82 194 87 220Q94 236 86 248Q94 260 87 276Q82 302 103 306', 7.5, 'wood', 4.5)
        return {'bow': a.form('M80 236h13v24h-13z', 'red', 0, 0, 4)}
    a.tube('M103 186Q86 192 92 218Q98 234 90 248Q98 262 92 278Q86 304 103 310', 7.5, 'wood', 4.5)
    return {'bow': a.form('M83 236h13v24h-13z', 'red', 0, 0, 4)}


def hammer(view='front'):
    a = part('hammer').tube('M167 264V196', 7, 'wood', 4)
    a.form('M147 172h36q7 0 7 7v20q0 7 -7 7h-36q-9 -6 -9 -17t9 -17z', 'slate', 5, 3, 5).line('M174 174v30', 3.5)
    return {'hammer': a}


def axe(view='front'):
    a = part('axe').tube('M167 266V178', 7, 'wood', 4)
    a.form('M175 180L152 184Q138 178 130 168Q124 196 136 216Q143 206 153 204L175 206z', 'slateL', 4, 0, 5,
           inside=stroke('M130 168Q124 196 136 216', 14, 'white'))
    return {'axe': a}


def broom(view='front', low=258):
    """Held with the twigs down; they begin at y = low."""
    a = part('broom').tube(path('M167 %V%', low + 4, low - 108), 6, 'wood', 4)
    a.form(path('M159 %h16q6 24 18 46q-26 8 -52 0q12 -22 18 -46z', low), 'sand', 4, 0, 5,
           inside=stroke(path('M163 %l-8 44M167 %v44M171 %l8 44', low + 8, low + 8, low + 8), 3.2, 'soil'))
    return {'broom': a.form(path('M157 %h20v10h-20z', low - 2), 'red', 0, 0, 4)}


def basket(view='front'):
    """A basket of herbs on the arm."""
    handle = 'M60 262Q64 222 89 222Q114 222 118 262'
    a = part('basket').cord(handle, 10, 4, 'woodL')
    a.form('M66 262Q58 246 70 240Q76 246 78 254Q80 238 92 236Q96 246 92 256Q102 242 112 246Q114 256 106 264z', 'leaf',
           3, 0, 4)
    a.form('M54 260H124Q122 288 110 296H68Q56 288 54 260z', 'woodL', 5, 0, 5,
           inside=stroke('M50 274H130M52 286H128M72 262V300M89 262V300M106 262V300', 3.2, 'wood'))
    return {'basket': a.form('M52 256h74v9h-74z', 'wood', 0, 0, 4)}
