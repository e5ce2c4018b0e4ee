# What scripts find beside MicroPython's own modules, and how the engine calls them.
import collections
import json
import math
import sys
from io import StringIO


class statistics:
    class StatisticsError(ValueError):
        pass

    def _read(data, fewest=1):
        data = sorted(data)
        if len(data) < fewest:
            raise statistics.StatisticsError("more data points are needed")
        return data

    def mean(data):
        data = statistics._read(data)
        return sum(data) / len(data)

    fmean = mean

    def median(data):
        data = statistics._read(data)
        return (data[(len(data) - 1) // 2] + data[len(data) // 2]) / 2

    def pvariance(data):
        data = statistics._read(data)
        mean = sum(data) / len(data)
        return sum((value - mean) ** 2 for value in data) / len(data)

    def variance(data):
        data = statistics._read(data, 2)
        return statistics.pvariance(data) * len(data) / (len(data) - 1)

    def pstdev(data):
        return math.sqrt(statistics.pvariance(data))

    def stdev(data):
        return math.sqrt(statistics.variance(data))


class _TypeHint:
    TYPE_CHECKING = False

    def __getattr__(self, name):
        return self

    def __getitem__(self, key):
        return self


sys.modules["statistics"] = statistics
sys.modules["typing"] = sys.modules["__future__"] = _TypeHint()

# MicroPython's own takes no keywords and always has a length: without one, it refuses more than this.
_deque = collections.deque
collections.deque = lambda items=(), maxlen=None: _deque(items, 10000 if maxlen is None else maxlen, maxlen is None)

_script = {"__name__": "script", "log": print}
_state = {}
_hooks_with_state = set()


def open_script(code, hooks_with_state):
    try:
        _hooks_with_state.update(hooks_with_state.split())
        for name in ("datetime", "json", "math", "statistics"):
            if name in code:
                _script[name] = __import__(name)
        exec(compile(code, "script", "exec"), _script)
        return ""
    except BaseException as error:
        return _report(error)


def ask(hook, args):
    try:
        args = json.loads(args)
        if hook in _hooks_with_state:
            args.append(_state)
        answer = _script[hook](*args)
        return json.dumps(answer) if answer else ""
    except BaseException as error:
        return _report(error)


def _report(error):
    report = StringIO()
    sys.print_exception(error, report)
    return "!" + report.getvalue()
