"""Computes the property tables that src/core/data/refrigerants/FORMAT.md describes.

    pip install CoolProp
    python tools/refrigerantTables.py src/core/data/refrigerants

To change a range or a number of nodes, change the constants and run again.
"""
import json
import math
import sys

import CoolProp
import numpy as np
from CoolProp.CoolProp import PropsSI

# Name in CoolProp and in the file, highest dew temperature in °C.
FLUIDS = {"R507A": 66, "R404A": 66, "R290": 66, "R134a": 66, "R448A.mix": 70, "R449A.mix": 70}
NO_GLIDE = ("R290", "R134a")
DEW_MIN, LIQUID_DEW_MIN = -55, 14  # °C
TOP = 200  # °C, end of every vapour isobar
SUB = 21  # K, length of every liquid isobar
# Intervals over the dew temperature, intervals along the isobar, spacing constant k.
VAPOUR, LIQUID = (12, 8, 32), (8, 5, 4)
K0 = 273.15


def nodes(n, a, b):
    return [a + (b - a) * (1 - math.cos(math.pi * i / n)) / 2 for i in range(n + 1)]


def dew_pressure(fluid, dew):
    return PropsSI("P", "T", dew + K0, "Q", 1, fluid)


def glide(fluid, dew_max):
    """Dew minus bubble temperature at one pressure, as a function of the dew temperature."""
    if fluid in NO_GLIDE:
        return lambda dew: 0.001  # why not 0: see FORMAT.md
    dews, found = nodes(90, LIQUID_DEW_MIN - 2, dew_max), []
    for dew in dews:
        try:
            value = dew + K0 - PropsSI("T", "P", dew_pressure(fluid, dew), "Q", 0, fluid)
        except ValueError:  # the bubble point of the blends does not converge everywhere
            continue
        if math.isfinite(value):
            found.append((dew, value))
    x, y = np.array(found).T
    curve = np.polynomial.chebyshev.Chebyshev.fit(x, y, 14, domain=[LIQUID_DEW_MIN - 2, dew_max])
    assert abs(curve(x) - y).max() < 1e-6, fluid
    return lambda dew: float(curve(dew))


def grids(fluid, dews, intervals, k, start, length, phase, digits):
    """H, S, R and F: one row for each dew temperature, one column for each node along the isobar."""
    state = CoolProp.AbstractState("HEOS", fluid)
    state.specify_phase(phase)
    out = {key: [] for key in "HSRF"}
    for dew in dews:
        p, rows = dew_pressure(fluid, dew), []
        for t in nodes(intervals, 0, 1):
            temp = start(dew) + length(dew) * ((1 + k) ** t - 1) / k + K0
            state.update(CoolProp.PT_INPUTS, p, temp)
            rows.append((state.hmass(), state.smass(), p / state.rhomass() / temp, 1 / state.viscosity()))
        for key, column, n in zip("HSRF", zip(*rows), digits):
            out[key].append([short(round(value, n)) for value in column])
    return out


def short(x):
    return int(x) if x == int(x) else x


def table(fluid, dew_max):
    n, m, k = VAPOUR
    dews = nodes(n, DEW_MIN, dew_max)
    vapour = grids(fluid, dews, m, k, lambda d: d, lambda d: TOP - d, CoolProp.iphase_gas, (0, 3, 3, 0))
    result = {
        "fluid": fluid,
        "dew": [DEW_MIN, dew_max],
        "lnP": [round(math.log(dew_pressure(fluid, d)), 6) for d in dews],
        "vapour": {"k": k, "top": TOP, **vapour},
    }
    n, m, k = LIQUID
    dews, g = nodes(n, LIQUID_DEW_MIN, dew_max), glide(fluid, dew_max)
    liquid = grids(fluid, dews, m, k, lambda d: d - g(d), lambda d: -SUB, CoolProp.iphase_liquid, (0, 3, 5, 1))
    result["liquid"] = {
        "dew": [LIQUID_DEW_MIN, dew_max],
        "k": k,
        "sub": SUB,
        "glide": [round(g(d), 4) for d in dews],
        **liquid,
    }
    return result


def text(value):
    """JSON with one row of a grid on each line."""
    flat = json.dumps(value, separators=(",", ":"))
    if isinstance(value, dict):
        return "{\n" + ",\n".join(json.dumps(key) + ":" + text(v) for key, v in value.items()) + "\n}"
    if isinstance(value, list) and isinstance(value[0], list):
        return "[\n" + ",\n".join(json.dumps(row, separators=(",", ":")) for row in value) + "\n]"
    return flat


if __name__ == "__main__":
    folder = sys.argv[1]
    for name, highest in FLUIDS.items():
        with open(f"{folder}/{name.replace('.mix', '')}.json", "w") as file:
            file.write(text(table(name, highest)) + "\n")
